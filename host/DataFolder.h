// The one folder in which the program keeps all that it keeps. Only one program at a time can have it.
#pragma once

#include <string>

namespace host {

class DataFolder
{
public:
    /// Among the user's data.
    static std::string usualPlace();

    /// Without a path: a new one, which goes with this object. Throws std::runtime_error with words for the
    /// player when somebody else has it, or nothing can be written there.
    explicit DataFolder(std::string path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    const std::string& path() const { return m_path; }

private:
    std::string m_path;
    bool m_isPassing;
    int m_lock = -1;
};

} // namespace host
