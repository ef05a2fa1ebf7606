// Digests and ciphers that file names, save files and services use. None of them keeps a secret from somebody determined.
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string md5(std::string_view bytes);                        // 32 digits in upper case
std::string hmacSha1(std::string_view key, std::string_view bytes);   // 20 bytes
std::string base64(std::string_view bytes);

// DES in chains of blocks, with the key as first block too. Keys have 8 bytes. Decrypting throws on anything that wasn't
// encrypted with this key.
std::string encryptDes(std::string_view bytes, std::string_view key);
// Bytes that begin as they did when they became `last`: only what comes after `same` of them takes time.
std::string encryptDes(std::string_view bytes, std::string_view key, std::string last, std::size_t same);
std::string decryptDes(std::string_view bytes, std::string_view key);

}
