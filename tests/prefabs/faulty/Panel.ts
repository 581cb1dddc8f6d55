/** A prefab that must not be built. */
export default { type: 'Node', name: 'Main', nodes: [{ type: 'Label', name: 'Title', fontsize: 30 }] };
