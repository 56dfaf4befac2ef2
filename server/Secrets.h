// Tickets, tokens and passwords: how they are made, kept and compared.
#pragma once

#include <string>
#include <string_view>

namespace server {

std::string newSecret();
bool isSecret(std::string_view text);
/// What is stored in place of a secret.
std::string fingerprint(std::string_view secret);
/// Only who knows the key can work it out.
std::string keyedFingerprint(std::string_view key, std::string_view text);
/// Its time tells nothing of the secret. An empty one never fits.
bool fitsFingerprint(std::string_view secret, std::string_view known);

} // namespace server
