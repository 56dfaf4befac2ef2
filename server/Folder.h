// The folder of a server, which has it alone for as long as it runs.
#pragma once

#include <string>

namespace server {

class Folder
{
public:
    /// Made when it is missing. Throws std::runtime_error when another server runs in it.
    explicit Folder(const std::string& path);
    ~Folder();
    Folder(const Folder&) = delete;

    const std::string& path() const { return m_path; }
    /// The content of that file, made at first use. One that others could have read is replaced. Throws
    /// std::runtime_error for what newSecret() cannot have made.
    std::string secret(const std::string& name) const;

private:
    std::string m_path;
    int m_lock = -1;
};

} // namespace server
