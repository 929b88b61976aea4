#!/usr/bin/env python3
"""Weighs what the built game ships, in kilobytes: build/size_report.json. Given an older report, lists what differs.

  tools/size_report.py [OLD.json]
"""
import json
import re
import subprocess
import sys
from collections import Counter
from datetime import datetime
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
BUILD = ROOT / "build"
PNG_SIZE = slice(16, 24)  # width and height in the file's head
# By the folder of the built content.
KINDS = {"atlases": "texture", "animations": "animation", "sounds": "sound", "maps": "level",
         "templates": "script", "tables": "script", "data": "script"}


def git(*words):
    return subprocess.run(["git", "-C", ROOT, *words], capture_output=True, text=True).stdout.strip()


def build_info():
    facts = (ROOT / "src/platform/device/Device.cpp").read_text()
    version = re.search(r'ApplicationVersion\(\) \{\s*return "([^"]+)"', facts)[1]
    return {"header": "Sizes in kilobytes", "projectName": "Halcyra", "branchName": git("branch", "--show-current"),
            "buildVersion": version, "buildNumber": git("rev-list", "--count", "HEAD"),
            "buildDate": datetime.now().isoformat(timespec="minutes"), "engineVersion": git("describe", "--always")}


def weigh():
    program = BUILD / "halcyra"
    assets = [{"pathToAsset": program.name, "assetType": "dll", "atlasName": "", "size": program.stat().st_size / 1024}]
    for file in sorted((BUILD / "content").rglob("*")):
        if not file.is_file():
            continue
        path = file.relative_to(BUILD / "content")
        assets.append({"pathToAsset": str(path), "assetType": KINDS.get(path.parts[0], "other"),
                       "atlasName": file.stem if path.parts[0] == "atlases" else "", "size": file.stat().st_size / 1024})
    return assets


def atlases():
    found = {}
    for file in sorted((BUILD / "content/atlases").glob("*.json")):
        name, page = re.fullmatch(r"(.+?)(?:_(\d+))?", file.stem).groups()
        head = file.with_suffix(".png").read_bytes()[PNG_SIZE]
        sprites = [{"name": sprite, "width": at["w"], "height": at["h"]}
                   for sprite, at in json.loads(file.read_text())["sprites"].items()]
        found.setdefault(name, []).append({"index": int(page or 1), "width": int.from_bytes(head[:4]),
                                           "height": int.from_bytes(head[4:]), "sprites": sprites})
    return [{"atlasName": name, "numSprites": sum(len(page["sprites"]) for page in pages),
             "pages": sorted(pages, key=lambda page: page["index"])} for name, pages in found.items()]


def compare(assets, before):
    """Notes at each asset how it differs from the older report; those that went come back with their loss."""
    old = {asset["pathToAsset"]: asset for asset in before}
    for asset in assets:
        known = old.pop(asset["pathToAsset"], None)
        asset["diffSize"] = asset["size"] - (known["size"] if known else 0)
        asset["diffType"] = "Added" if not known else "Modified" if asset["diffSize"] else "Unmodified"
    gone = [asset | {"size": 0, "diffSize": -asset["size"], "diffType": "Removed"} for asset in old.values()]
    return [asset for asset in assets + gone if asset["diffType"] != "Unmodified"]


def main():
    before = json.loads(Path(sys.argv[1]).read_text())["sizeInfo"]["assets"] if len(sys.argv) > 1 else None
    assets = weigh()
    changed = compare(assets, before) if before is not None else []
    sizes = Counter()
    for asset in assets:
        sizes[asset["assetType"]] += asset["size"]
    report = {"buildInfo": build_info(),
              "sizeInfo": {f"{kind}Size": round(size, 1) for kind, size in sizes.items()} |
                          {"totalSize": round(sizes.total(), 1), "assets": assets},
              "atlasInfo": atlases()}
    (BUILD / "size_report.json").write_text(json.dumps(report, indent=1))
    for kind, size in sizes.most_common():
        print(f"{size:10,.0f} KB  {kind}")
    print(f"{sizes.total():10,.0f} KB  all, in {len(report['atlasInfo'])} atlases and {len(assets)} files")
    for asset in sorted(changed, key=lambda asset: -abs(asset["diffSize"]))[:40]:
        print(f"{asset['diffSize']:+10,.0f} KB  {asset['diffType']:8}  {asset['pathToAsset']}")


if __name__ == "__main__":
    main()
