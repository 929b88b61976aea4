#!/usr/bin/env python3
"""read_with_clang.py BUILD [PART...]: has clang read all that this build folder, made for clang, would compile, or the sources
whose paths hold one of these parts. Says what it finds.
The game's own sources are also searched for the faults below, which no warning tells and tests rarely meet."""
import concurrent.futures
import json
import os
import pathlib
import shlex
import subprocess
import sys

CHECKS = ["-*", "clang-diagnostic-*", *("bugprone-" + check for check in (
    "copy-constructor-init", "dangling-handle", "inaccurate-erase", "infinite-loop", "move-forwarding-reference",
    "redundant-branch-condition", "sizeof-expression", "string-constructor", "string-integer-assignment",
    "stringview-nullptr", "suspicious-memory-comparison", "suspicious-missing-comma", "suspicious-semicolon",
    "swapped-arguments", "terminating-continue", "too-small-loop-variable", "unused-raii", "unused-return-value",
    "use-after-move"))]


def run(step, command):
    done = subprocess.run(command, cwd=step["directory"], text=True, stdout=subprocess.PIPE, stderr=subprocess.STDOUT)
    faults = dict.fromkeys(line for line in done.stdout.splitlines() if "error: " in line)  # each once
    if done.returncode:
        print("\n".join(faults) or done.stdout, flush=True)
    return done.returncode == 0


def compile_header(step):
    return run(step, shlex.split(step["command"]))


def read(step):
    if "/tests" in step["file"] or "/bench/" in step["file"]:
        return run(step, [*shlex.split(step["command"]), "-fsyntax-only"])
    return run(step, ["clang-tidy-19", "--quiet", "--checks=" + ",".join(CHECKS), "--warnings-as-errors=*",
                      "--header-filter=/src/", "-p", step["directory"], step["file"]])


steps = json.loads((pathlib.Path(sys.argv[1]) / "compile_commands.json").read_text())
headers = [step for step in steps if "cmake_pch" in step["file"]]  # these are compiled, for the others use them
wanted = sys.argv[2:] or [""]
sources = [step for step in steps if "cmake_pch" not in step["file"] and any(part in step["file"] for part in wanted)]
jobs = int(os.environ.get("CMAKE_BUILD_PARALLEL_LEVEL", os.cpu_count()))
with concurrent.futures.ThreadPoolExecutor(jobs) as pool:
    good = all(list(pool.map(compile_header, headers))) and all(list(pool.map(read, sources)))
sys.exit(not good)
