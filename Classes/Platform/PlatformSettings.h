// The names and numbers under which the publisher's services know the game: the packaged file
// "platform_settings.json".
#pragma once

#include "Engine.h"

#include <map>
#include <string>

struct PlatformSettings
{
    static PlatformSettings read();

    std::string logHost;
    std::string webSite;    ///< of the publisher; notices may lead there
    std::string pushSender; ///< 12 digits
    std::string attributionApp;
    std::map<std::string, std::string> attributionEvents; ///< their codes by name
    std::map<std::string, std::string> adUnits;           ///< of the ad network, by the name of the slot
};
