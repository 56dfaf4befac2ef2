/*
 * Makes random secrets as hexadecimal text, and turns texts into SHA-256 digests of the same form,
 * plain or keyed with HMAC. A secret is compared by its digest: the one given is hashed and held
 * against the stored fingerprint.
 */
#include "server/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <array>
#include <span>
#include <stdexcept>

namespace server {
namespace {

constexpr std::size_t kSecretBytes = 16;

// High half first: the byte 58 (0x3a) gives "3a", so the text is twice as long as the bytes.
std::string hex(std::span<const unsigned char> bytes)
{
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

} // namespace

std::string newSecret()
{
    std::array<unsigned char, kSecretBytes> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1)
        throw std::runtime_error("there are no random numbers for a secret");
    return hex(bytes);
}

bool isSecret(std::string_view text)
{
    // 16 bytes make 32 digits. hex() writes small letters, so capitals are refused.
    return text.size() == 2 * kSecretBytes && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::string fingerprint(std::string_view secret)
{
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data());
    return hex(digest);
}

std::string keyedFingerprint(std::string_view key, std::string_view text)
{
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data(), nullptr))
        throw std::runtime_error("a text cannot be signed");
    return hex(digest);
}

bool fitsFingerprint(std::string_view secret, std::string_view known)
{
    const std::string given = fingerprint(secret);
    // CRYPTO_memcmp reads known.size() bytes of both, so the sizes must agree first. The empty
    // text has a digest too, hence its own refusal.
    return !secret.empty() && given.size() == known.size() &&
           CRYPTO_memcmp(given.data(), known.data(), known.size()) == 0;
}

} // namespace server
