#pragma once

class LocalServer;

// How a server agrees on a key with its clients.
struct KeyAgreement {
    int64_t modulus = 2147483647;
    bool refusesKeys = false;
};

// Enciphers the server's messages and answers the key agreement. The terms must outlive the server.
void SpeakCipher(LocalServer& server, const KeyAgreement& terms);

uint64_t NewSecretKey();  // never 0
