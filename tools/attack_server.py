#!/usr/bin/env python3
"""Attacks a server while an honest player saves her game, and tells how long she waits.

  tools/attack_server.py build/halcyra [ATTACK ...]     each for ten seconds; without names, all

Anna (127.0.0.1) sends a copy of her game every 0.2 s. The attacker has other addresses (127.0.0.2 and more) and
processes of his own. The server gets a new data folder.
"""
import base64, hashlib, hmac, http.client, json, multiprocessing, os, secrets, shutil, signal, socket, statistics
import subprocess, sys, tempfile, threading, time

PORT = 18707
SECONDS = 10
KEYS = {"HALCYRA_OVRIN_SECRET": "known", "HALCYRA_OVRIN_SEED": "to both"}
ATTACKER = "127.0.0.2"


class Client:
    def __init__(self, address):
        self.address, self.session = address, ""

    def ask(self, method, path, body=None, timeout=30, headers={}):
        line = http.client.HTTPConnection("127.0.0.1", PORT, timeout, (self.address, 0))
        try:
            data = body if isinstance(body, (bytes, type(None))) else json.dumps(body).encode()
            line.request(method, path, data, {"X-Session": self.session, **headers})
            answer = line.getresponse()
            return answer.status, answer.read()
        finally:
            line.close()

    def begin(self):
        status, text = self.ask("POST", "/device", {"device": "d", "secret": secrets.token_hex(32)})
        if status == 200:
            self.session = json.loads(text)["session"]
        return status == 200

    def sign_in(self, name, password="mellow"):
        status, text = self.ask("POST", "/signin/facebook", {"name": name, "password": password})
        if status == 200:
            self.event("syncDataWithFacebookAuth", accessToken=json.loads(text)["token"])
        return status

    def event(self, key, **attributes):
        return self.ask("POST", "/backend/event", {"key": key, "attributes": attributes})

    def save(self, size, timeout=30):
        game = json.dumps({"Level_Home": "x" * size})
        return self.ask("POST", "/backend/event", timeout=timeout, body={
            "key": "setGameData", "attributes": {"dataKey": "save_data", "dataValue": game}})


def raw_line(timeout=30, address=ATTACKER):
    line = socket.socket()
    line.settimeout(timeout)
    line.bind((address, 0))
    line.connect(("127.0.0.1", PORT))
    return line


def quietly(work):
    while True:
        try:
            work()
        except (OSError, http.client.HTTPException, ValueError):
            time.sleep(0.01)


# --- The attacks: each runs in so many threads until it is killed ---

def nothing():
    time.sleep(1)

def half_heads():
    line = raw_line()
    line.sendall(b"POST /device HTTP/1.1\r\nContent-")
    line.recv(1)

def from_four_addresses(said):
    lines = []
    for number in range(4 * 80):
        lines.append(raw_line(address=f"127.0.0.{2 + number % 4}"))
        lines[-1].sendall(said)
    time.sleep(2)

def slow_bodies():
    from_four_addresses(b"POST /device HTTP/1.1\r\nContent-Length: 60000\r\n\r\n{")

def unread_pictures():
    from_four_addresses(b"GET /pictures/beacon_event_1.png HTTP/1.1\r\n\r\n")

def slow_games():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    lines = [raw_line() for _ in range(60)]
    for line in lines:
        line.sendall(f"POST /backend/event HTTP/1.1\r\nX-Session: {me.session}\r\nContent-Length: {4 << 20}\r\n\r\n"
                     .encode() + b" " * (3 << 20))
    time.sleep(1000)

def listeners():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    def social(name, payload={}):
        return json.loads(me.ask("POST", "/social/" + name, payload, headers=proof)[1])
    proof = {}
    proof["Authorization"] = "Bearer " + social("session")["token"]
    social("rpc/create_profile", {"display_name": "Eve", "avatar_url": ""})
    den = social("rpc/create_group", {"name": secrets.token_hex(4), "desc": "", "lang": "en",
                                      "meta": {"h": False, "dp": 0, "pt": 0, "em": "", "mo": ""}})["payload"]["id"]
    lines = [raw_line() for _ in range(60)]
    for line in lines:
        line.sendall(f"GET /social/listen?channel={den} HTTP/1.1\r\nX-Session: {me.session}\r\n"
                     f"Authorization: {proof['Authorization']}\r\n\r\n".encode())
    assert lines[0].recv(12).endswith(b"200"), "nobody listens"
    time.sleep(1000)

def unread_answers():
    me = Client(ATTACKER)
    if not me.begin() or me.sign_in(secrets.token_hex(8)) != 200:
        return time.sleep(1)
    me.save(3 << 20)
    question = json.dumps({"key": "getGameData", "attributes": {"dataKey": "save_data"}})
    lines = []
    for _ in range(64):
        lines.append(raw_line())
        lines[-1].sendall((f"POST /backend/event HTTP/1.1\r\nX-Session: {me.session}\r\n"
                           f"Content-Length: {len(question)}\r\n\r\n{question}").encode())
    time.sleep(1000)

MANY_VALUES = b"[" + b"[]," * (3 << 18) + b"[]]"

def many_values():
    Client(ATTACKER).ask("POST", "/backend/event", MANY_VALUES)

def many_values_of_a_player():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    while True:
        me.ask("POST", "/backend/event", MANY_VALUES)

def ask_for_settings(me, attributes):
    rest = f"vell|p|a|{int(time.time()) + 3600}"
    key = "|".join(KEYS.values()).encode()
    proof = hmac.new(key, rest.encode(), hashlib.sha256).hexdigest() + "|" + rest
    me.ask("POST", "/optimize/v3/assignments", {"attributes": attributes, "assignments": []},
           headers={"Authorization": "token " + base64.b64encode(proof.encode()).decode()})

def attributes():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    while True:
        ask_for_settings(me, {secrets.token_hex(8): "x" * 62_000})

def settings_from_many():
    me = Client(f"127.0.0.{secrets.randbelow(8) + 2}")
    if not me.begin():
        return time.sleep(1)
    while True:
        ask_for_settings(me, {"request.custom.dragon_power": 1000})

def long_texts():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    while True:
        me.ask("POST", "/profanityfilter/filterOut", {"text": "a b " * 15_000, "languageCode": "all"})

def pictures():
    Client(ATTACKER).ask("GET", "/pictures/beacon_event_1.png")

def new_names():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    for _ in range(10):
        me.sign_in(secrets.token_hex(8))

def told_events():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    while True:
        me.ask("POST", "/analytics/game", {"e": secrets.token_hex(8), "x": "x" * 60_000})

def stored_texts():
    me = Client(ATTACKER)
    if not me.begin():
        return time.sleep(1)
    for number in range(3):
        me.event("setGameData", dataKey=f"k{number}", dataValue="x" * (3 << 20))

def new_devices():
    Client(ATTACKER).begin()

ATTACKS = {nothing: 1, half_heads: 100, slow_bodies: 1, slow_games: 1, unread_pictures: 1, unread_answers: 1, listeners: 1,
           many_values: 16, many_values_of_a_player: 16, attributes: 4, settings_from_many: 16, long_texts: 4, pictures: 4,
           new_names: 4, told_events: 4, stored_texts: 2, new_devices: 4}


def attack(work, threads):
    for _ in range(threads):
        threading.Thread(target=quietly, args=(work,), daemon=True).start()
    time.sleep(1000)


class Server:
    def __init__(self, program):
        self.folder = tempfile.mkdtemp(prefix="halcyra-attacked-")
        self.process = subprocess.Popen([program, "--server", str(PORT)], env={**os.environ, **KEYS, "HALCYRA_DATA": self.folder},
                                        stdout=open(self.folder + "/log", "w"), stderr=subprocess.STDOUT)
        while True:
            try:
                socket.create_connection(("127.0.0.1", PORT)).close()
                break
            except OSError:
                time.sleep(0.05)

    def memory(self):
        with open(f"/proc/{self.process.pid}/status") as status:
            return next(int(line.split()[1]) // 1024 for line in status if line.startswith("VmHWM"))

    def disk(self):
        return sum(os.path.getsize(os.path.join(self.folder, name)) for name in os.listdir(self.folder)) >> 20

    def end(self):
        self.process.kill()
        self.process.wait()
        shutil.rmtree(self.folder)


def waits_during(program, work, threads):
    server = Server(program)
    anna = Client("127.0.0.1")
    anna.begin()
    anna.sign_in("anna")
    attacker = multiprocessing.Process(target=attack, args=(work, threads))
    attacker.start()
    time.sleep(1)
    waits, lost, end = [], 0, time.time() + SECONDS
    while time.time() < end:
        start = time.time()
        try:
            status, _ = anna.save(45_000, timeout=10)
        except (OSError, http.client.HTTPException):
            status = 0
        waits.append((time.time() - start) * 1000)
        lost += status != 200
        time.sleep(0.2)
    attacker.kill()
    attacker.join()
    print(f"{work.__name__:24} {len(waits) - lost:3} of {len(waits):3} saved, median {statistics.median(waits):6.0f} ms, "
          f"longest {max(waits):6.0f} ms; memory {server.memory():5} MB, disk {server.disk():4} MB", flush=True)
    server.end()


if __name__ == "__main__":
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    for work, threads in ATTACKS.items():
        if work.__name__ in sys.argv[2:] or len(sys.argv) == 2:
            waits_during(os.path.abspath(sys.argv[1]), work, threads)
