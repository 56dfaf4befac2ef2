"""Makes files when what they are made from has changed, on all cores at once.

Each job has a key, the hash of all that goes into its file. A file with its key already stays as it is; the others
come from a cache that all builds on this machine share, or are made.
"""
import hashlib
import json
import os
import shutil
import subprocess
import threading
import time
from concurrent.futures import ThreadPoolExecutor
from contextlib import suppress
from dataclasses import dataclass
from pathlib import Path
from typing import Callable

CACHE = Path(os.environ.get("XDG_CACHE_HOME", Path.home() / ".cache")) / "tobbinmoor-content"
CACHE_DAYS = 14


@dataclass
class Job:
    output: str
    key: str
    make: Callable[[Path], None]  # writes the file that it is given


def key_of(*parts):
    return hashlib.sha1("\0".join(map(str, parts)).encode()).hexdigest()


def text(output, content):
    return Job(output, key_of(content), lambda target: target.write_text(content))


def copy(output, source):
    state = source.stat()
    return Job(output, key_of(source, state.st_size, state.st_mtime_ns), lambda target: shutil.copyfile(source, target))


def fault(output, message):
    """Reports with the others what cannot even be tried."""
    def fail(_):
        raise ValueError(message)
    return Job(output, key_of("fault", message), fail)


def renew(jobs, folder):
    """Brings the folder up to date. Returns how many files were due, and what went wrong."""
    CACHE.mkdir(parents=True, exist_ok=True)
    folder.mkdir(parents=True, exist_ok=True)
    record = folder / ".made.json"
    made = json.loads(record.read_text()) if record.exists() else {}
    wanted = {job.output: job for job in jobs}
    for gone in made.keys() - wanted.keys():
        (folder / gone).unlink(missing_ok=True)

    due = [job for job in wanted.values() if made.get(job.output) != job.key or not (folder / job.output).exists()]
    with ThreadPoolExecutor(os.cpu_count()) as workers:
        results = workers.map(lambda job: _run(job, folder / job.output), due)
        faults = {job.output: message for job, message in zip(due, results) if message}
    fresh = record.with_name(f"{record.name}.{os.getpid()}")  # a build may be stopped at any moment
    fresh.write_text(json.dumps({name: job.key for name, job in wanted.items() if name not in faults}))
    fresh.rename(record)
    if due:
        _forget_old()
    return len(due), faults


def _run(job, output):
    """Nothing when it went well, else what went wrong."""
    kept = CACHE / job.key
    output.parent.mkdir(parents=True, exist_ok=True)
    try:
        if not kept.exists():
            fresh = kept.with_name(f"{job.key}.{os.getpid()}-{threading.get_ident()}")
            job.make(fresh)
            fresh.rename(kept)
        os.utime(kept)
        shutil.copyfile(kept, output)
    except subprocess.CalledProcessError as error:
        return error.stderr.decode().strip()
    except (OSError, ValueError) as error:
        return str(error)


def _forget_old():
    oldest = time.time() - CACHE_DAYS * 86400
    for kept in CACHE.iterdir():
        with suppress(FileNotFoundError):  # another build renames its files meanwhile
            if kept.stat().st_mtime < oldest:
                kept.unlink()
