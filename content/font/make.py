"""Makes the game's fonts again: with the letters that they have, and those that texts have gained. See README.md."""

import sys
from pathlib import Path

from fontTools import subset
from fontTools.ttLib import TTFont

here = Path(__file__).parent
texts = "".join(file.read_text("utf-8") for file in here.parent.joinpath("tables").rglob("*.tsv"))
features = ["ccmp", "liga", "locl", "vert", "vrt2", "kern", "mark", "vkrn", "vpal"]

for name, last in ("subset", sys.maxunicode), ("latin", 0x24F), ("bold", 0xFF):
    file = here / f"NotoSansCJKsc-{name}.otf"
    options = subset.Options(
        font_number=2,  # simplified Chinese, where a file holds the faces of several countries
        hinting=False,
        layout_features=["kern"] if name == "bold" else features,
    )
    source = sys.argv[1].replace("-Regular", "-Bold") if name == "bold" else sys.argv[1]
    font = subset.load_font(source, options)
    known = set(TTFont(file).getBestCmap())
    gained = {ord(letter) for letter in texts if letter.isprintable() and ord(letter) <= last}
    subsetter = subset.Subsetter(options)
    subsetter.populate(unicodes=known | gained)
    subsetter.subset(font)
    subset.save_font(font, file, options)
