/*
 * Makes the certificates for encrypted connections to this server with OpenSSL.
 * makeLocalIdentity() first gets the authority from authorityOf(), which reads it from two PEM
 * files in the folder or has makeAuthority() create them, and then lets make() sign a new key for
 * localhost. Only the authority is written to disk; the localhost identity exists just in memory
 * and is a new one on every call. Whoever trusts the authority's file accepts each of them, until
 * the authority itself has to be replaced.
 */
#include "server/Certificates.h"

#include "engine/Files.h"
#include "engine/Log.h"

#include <openssl/ec.h>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <initializer_list>
#include <stdexcept>
#include <utility>

namespace server {
namespace {

/// For all time: the device's clock may be wrong when they are made, and be set right later.
constexpr const char* kStart = "19700101000000Z";
constexpr const char* kEnd = "99991231235959Z";
constexpr const char* kAuthorityName = "Tobbinmoor local authority";

using Text = std::unique_ptr<BIO, decltype(&BIO_free)>;
using Extensions = std::initializer_list<std::pair<int, const char*>>;

void require(bool good, const char* what)
{
    if (!good)
        throw std::runtime_error(std::string("certificates: cannot ") + what);
}

std::string keyFile(const std::string& folder)
{
    return folder + "/authority.key";
}

Text openText(const std::string& text)
{
    // Reads from the string itself without copying it, so the string must outlive the result.
    return {BIO_new_mem_buf(text.data(), static_cast<int>(text.size())), BIO_free};
}

void write(const std::string& path, BIO* text)
{
    char* data = nullptr;
    // The data still belongs to the BIO and has no terminating zero, hence the explicit size.
    const long size = BIO_get_mem_data(text, &data);
    require(engine::Files::write(path, {data, static_cast<std::size_t>(size)}), "write the authority");
}

/// Signed by the issuer, or by itself without one.
Identity make(const char* name, const Identity* issuer, Extensions extensions)
{
    Identity made;
    made.key.reset(EVP_EC_gen("P-256"));
    made.certificate.reset(X509_new());
    require(made.key && made.certificate, "make a key");
    X509* certificate = made.certificate.get();
    // Without an issuer the certificate is its own, and takes its issuer's name from its own
    // subject below. That is why the subject must be set first.
    X509* issuing = issuer ? issuer->certificate.get() : certificate;

    std::uint64_t serial = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial);
    // Random, so that certificates of the same authority can be told apart. The shift leaves 63
    // bits, which take at most eight bytes when encoded as a positive number.
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate), serial >> 1);
    X509_set_version(certificate, X509_VERSION_3);
    ASN1_TIME_set_string_X509(X509_getm_notBefore(certificate), kStart);
    ASN1_TIME_set_string_X509(X509_getm_notAfter(certificate), kEnd);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
    X509_set_issuer_name(certificate, X509_get_subject_name(issuing));
    X509_set_pubkey(certificate, made.key.get());

    X509V3_CTX context;
    // The extensions draw on both certificates: "hash" is computed from the subject's public key,
    // which must be set by now, and "keyid" is copied from the issuer's key identifier.
    X509V3_set_ctx(&context, issuing, certificate, nullptr, nullptr, 0);
    for (const auto& [kind, value] : extensions) {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value);
        X509_add_ext(certificate, extension, -1);
        // X509_add_ext() has added a copy, so this one is still ours to free.
        X509_EXTENSION_free(extension);
    }
    // Comes last, because the signature covers everything set above and any later change would
    // spoil it.
    require(X509_sign(certificate, issuer ? issuer->key.get() : made.key.get(), EVP_sha256()) > 0,
            "sign a certificate");
    return made;
}

Identity makeAuthority(const std::string& folder)
{
    Identity authority = make(kAuthorityName, nullptr,
                              {{NID_basic_constraints, "critical,CA:TRUE"},
                               {NID_key_usage, "critical,keyCertSign"},
                               {NID_subject_key_identifier, "hash"}});
    const Text key(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_PrivateKey(key.get(), authority.key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    // If only one of the two files gets written, they do not match, and the next authorityOf()
    // makes both anew.
    write(keyFile(folder), key.get());
    const Text certificate(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(certificate.get(), authority.certificate.get());
    write(authorityFile(folder), certificate.get());
    return authority;
}

/// Older ones had a beginning and an end.
bool isValidNow(const X509* certificate)
{
    // The comparison gives 0 for a time that it cannot read, so such a certificate counts as not
    // valid.
    return X509_cmp_current_time(X509_get0_notBefore(certificate)) < 0 &&
           X509_cmp_current_time(X509_get0_notAfter(certificate)) > 0;
}

Identity authorityOf(const std::string& folder)
{
    const std::string certificate = engine::Files::read(authorityFile(folder));
    const std::string key = engine::Files::read(keyFile(folder));
    // Both missing is the normal first start and is not logged. If just one is missing, the checks
    // below fail and the pair is replaced.
    if (certificate.empty() && key.empty())
        return makeAuthority(folder);

    Identity authority;
    authority.certificate.reset(PEM_read_bio_X509(openText(certificate).get(), nullptr, nullptr, nullptr));
    authority.key.reset(PEM_read_bio_PrivateKey(openText(key).get(), nullptr, nullptr, nullptr));
    if (authority.certificate && authority.key &&
        X509_check_private_key(authority.certificate.get(), authority.key.get()) == 1 &&
        isValidNow(authority.certificate.get()))
        return authority;
    ERR_clear_error(); // or the next connection of this thread takes the fault for its own
    engine::Log::write("Server: " + authorityFile(folder) + " is broken or not valid now, making a new one");
    return makeAuthority(folder);
}

} // namespace

std::string authorityFile(const std::string& folder)
{
    return folder + "/authority.pem";
}

Identity makeLocalIdentity(const std::string& folder)
{
    const Identity authority = authorityOf(folder);
    // Clients compare the address they connect to with the alternative names, so both the name and
    // the IP address must be there.
    return make("localhost", &authority,
                {{NID_basic_constraints, "critical,CA:FALSE"},
                 {NID_ext_key_usage, "serverAuth"},
                 {NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1"},
                 {NID_authority_key_identifier, "keyid"}});
}

} // namespace server
