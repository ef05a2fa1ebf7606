// Digests and ciphers for file names, save files and web services. MD5 and DES aren't secure.
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string md5(std::string_view bytes);                        // returns 32 hexadecimal digits, in upper case
std::string hmacSha1(std::string_view key, std::string_view bytes);   // returns 20 bytes
std::string base64(std::string_view bytes);

// DES in CBC mode, where the key is also the initialisation vector. Keys have 8 bytes. decryptDes throws if the decrypted bytes don't end
// with valid padding, as is nearly always the case with a wrong key or a damaged end.
std::string encryptDes(std::string_view bytes, std::string_view key);
std::string decryptDes(std::string_view bytes, std::string_view key);

}
