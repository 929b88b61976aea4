#!/usr/bin/env python3
"""Fails when anything but src/assembly includes a feature: those join from outside (docs/architecture.md)."""
import pathlib
import re
import sys

source = pathlib.Path(__file__).resolve().parent.parent / "src"
include = re.compile(r'\s*#\s*include\s*"(features/.*)"')
faults = [f"{file.relative_to(source.parent)}:{number}: includes {found[1]}"
          for file in sorted(source.rglob("*.[ch]*"))
          if file.relative_to(source).parts[0] not in ("features", "assembly")
          for number, line in enumerate(file.read_text().splitlines(), 1)
          if (found := include.match(line))]
print("\n".join(faults))
sys.exit(bool(faults))
