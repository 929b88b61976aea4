#!/usr/bin/env python3
"""read_with_clang.py BUILD: has clang read all that this build folder, made for clang, would compile. Says what it finds."""
import concurrent.futures
import json
import os
import pathlib
import shlex
import subprocess
import sys


def run(step, *more):
    done = subprocess.run(shlex.split(step["command"]) + list(more), cwd=step["directory"], text=True,
                          stdout=subprocess.PIPE, stderr=subprocess.STDOUT)
    faults = dict.fromkeys(line for line in done.stdout.splitlines() if "error: " in line)  # each once
    if done.returncode:
        print("\n".join(faults) or done.stdout, flush=True)
    return done.returncode == 0


steps = json.loads((pathlib.Path(sys.argv[1]) / "compile_commands.json").read_text())
headers = [step for step in steps if "cmake_pch" in step["file"]]  # these are compiled, for the others use them
sources = [step for step in steps if "cmake_pch" not in step["file"]]
jobs = int(os.environ.get("CMAKE_BUILD_PARALLEL_LEVEL", os.cpu_count()))
with concurrent.futures.ThreadPoolExecutor(jobs) as pool:
    good = all(list(pool.map(run, headers))) and all(list(pool.map(lambda step: run(step, "-fsyntax-only"), sources)))
sys.exit(not good)
