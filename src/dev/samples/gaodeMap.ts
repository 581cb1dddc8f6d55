/** The page's map service, if the page brings its library. */
interface MapService {
  Map: new (element: string) => { addControl(control: object): void };
  plugin(name: string, ready: () => void): void;
  Geolocation: new (options: object) => { getCurrentPosition(done: (status: string, result: unknown) => void): void };
}

/** Asks the map service where the device is. */
export function gaodeMap(): void {
  console.log('gaodeMap');
  const { AMap } = globalThis as { AMap?: MapService };
  if (!AMap) return;
  const map = new AMap.Map('iCenter');
  AMap.plugin('AMap.Geolocation', () => {
    const location = new AMap.Geolocation({
      enableHighAccuracy: true,
      timeout: 10_000,
      maximumAge: 0,
      convert: true,
      showButton: true,
      buttonPosition: 'LB',
      buttonOffset: [10, 20],
      showMarker: true,
      showCircle: true,
      panToLocation: true,
      zoomToAccuracy: true,
    });
    map.addControl(location);
    location.getCurrentPosition((status, result) => {
      if (status === 'complete') console.log(result);
      else console.log(`定位失败,原因: ${status}`, JSON.stringify(result));
    });
  });
}
