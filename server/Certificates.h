// The server's own certificate authority. The game is told to trust its certificate and then checks the
// server like any other.
#pragma once

#include <openssl/x509.h>

#include <memory>
#include <string>

namespace server {

struct Identity
{
    std::unique_ptr<X509, decltype(&X509_free)> certificate{nullptr, X509_free};
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{nullptr, EVP_PKEY_free};
};

/// Where the certificate to trust lies.
std::string authorityFile(const std::string& folder);

/// A fresh identity for "localhost" and 127.0.0.1, signed by the folder's authority, which is made when it is
/// missing, broken or not valid now. Throws std::runtime_error when the folder cannot be written.
Identity makeLocalIdentity(const std::string& folder);

} // namespace server
