// Names for requests to outside services.
#pragma once

#include <string>

class ApiUtil
{
public:
    /// The local clock's seconds, and five random digits behind them.
    static std::string generateTimestampWithRandomPostfix();
};
