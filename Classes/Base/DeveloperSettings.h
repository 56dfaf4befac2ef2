// Servers and test accounts that only developers have. They stand in the file "developer.json" of the folder
// for what the program keeps, never in the program; without that file all of this is empty.
//
//     { "host": "farm.test", "network": "10.1.", "web": "http://farm.test", "password": "0000000000",
//       "accounts": [ { "number": 13, "name": "tester", "pattern": [1, 2, 3] } ], "test_operations": true }
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <cstdint>
#include <string>
#include <vector>

struct DeveloperAccount
{
    std::int64_t number = 0;
    std::string name;
    std::vector<int> pattern; ///< dots of the unlock pattern, 1 to 9
};

class DeveloperSettings : public Singleton<DeveloperSettings>
{
public:
    /// Reads the file anew.
    void load();
    /// Null when there is none with the number.
    const DeveloperAccount* account(std::int64_t number) const;

    std::string host;     ///< name of the development game server
    std::string network;  ///< how the addresses of game servers on the internal network begin
    std::string web;      ///< address of the development web server
    std::string password; ///< sent once the pattern is right
    std::vector<DeveloperAccount> accounts;
    /// Allows the developer's options, and their calls to the server's test addresses.
    bool testOperations = false;

    // For the next login, in place of what the platform says. Empty until a developer has chosen.
    std::string chosenServer; ///< with its scheme
    std::string chosenCountry;

private:
    friend Singleton;
    DeveloperSettings() { load(); }
};
