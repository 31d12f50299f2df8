"""Installs Debian packages for a tool before it imports them."""
import os
import subprocess

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../.."))


def install(*names):
    subprocess.run(["bash", "-c", '. "$0/tools/setup"; install_missing "$@"', ROOT, *names], check=True)
