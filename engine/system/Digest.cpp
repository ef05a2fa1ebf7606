#include "engine/system/Digest.h"
#include <memory>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/provider.h>
#include <stdexcept>

namespace engine {
namespace {

const unsigned char* raw(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }

// OpenSSL has DES only in its provider for old ciphers. If that isn't installed, triple DES with three times the same key gives the same
// result, in three times the time.
struct Des {
    std::unique_ptr<OSSL_LIB_CTX, void (*)(OSSL_LIB_CTX*)> library{OSSL_LIB_CTX_new(), OSSL_LIB_CTX_free};
    std::unique_ptr<OSSL_PROVIDER, int (*)(OSSL_PROVIDER*)> legacy{OSSL_PROVIDER_load(library.get(), "legacy"), OSSL_PROVIDER_unload};
    std::unique_ptr<EVP_CIPHER, void (*)(EVP_CIPHER*)> desCipher{
        legacy ? EVP_CIPHER_fetch(library.get(), "DES-CBC", nullptr) : nullptr, EVP_CIPHER_free};
    const EVP_CIPHER* cipher = desCipher ? desCipher.get() : EVP_des_ede3_cbc();
};

constexpr std::size_t blockSize = 8;

std::string des(std::string_view bytes, std::string_view key, bool encrypts) {
    static const Des des;
    if (key.size() != blockSize) throw std::invalid_argument("a DES key has 8 bytes, not " + std::to_string(key.size()));
    std::string threefold = std::string(key) + std::string(key) + std::string(key);
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + blockSize, '\0');
    auto* to = reinterpret_cast<unsigned char*>(result.data());
    int first = 0, last = 0;
    if (!EVP_CipherInit_ex(cipher.get(), des.cipher, nullptr, raw(threefold), raw(key), encrypts)
        || !EVP_CipherUpdate(cipher.get(), to, &first, raw(bytes), int(bytes.size()))
        || !EVP_CipherFinal_ex(cipher.get(), to + first, &last)) {
        throw std::runtime_error("the bytes were not encrypted with this key");
    }
    result.resize(std::size_t(first + last));
    return result;
}

}

std::string md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr)) throw std::runtime_error("OpenSSL doesn't offer MD5");
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
        text += "0123456789ABCDEF"[digest[i] >> 4];
        text += "0123456789ABCDEF"[digest[i] & 15];
    }
    return text;
}

std::string hmacSha1(std::string_view key, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!HMAC(EVP_sha1(), key.data(), int(key.size()), raw(bytes), bytes.size(), digest, &size))
        throw std::runtime_error("OpenSSL doesn't offer SHA-1");
    return {reinterpret_cast<char*>(digest), size};
}

std::string base64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), raw(bytes), int(bytes.size()));
    text.resize(std::size_t(size));
    return text;
}

std::string encryptDes(std::string_view bytes, std::string_view key) { return des(bytes, key, true); }
std::string decryptDes(std::string_view bytes, std::string_view key) { return des(bytes, key, false); }

}
