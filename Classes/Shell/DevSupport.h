// Where developers choose the game server, and the country that counts for them, before the game starts anew.
// The development web server lists the servers.
#pragma once

#include "Engine.h"
#include "Toolkit/ItemList.h"
#include "engine/Label.h"

#include <string>
#include <vector>

struct DevServer
{
    std::string name;
    std::string scheme; ///< with its slashes
    std::string host;   ///< with its port, if it has one

    /// None for an address without a scheme.
    static std::optional<DevServer> parse(const std::string& name, const std::string& url);
};

class serverListCell : public Layer
{
public:
    void setServer(const DevServer& server);

private:
    Named<Label> m_text{this, "text"};
};

class DevSupport : public Layer
{
public:
    /// Null when its UI file is broken.
    static Ref<Scene> scene();

private:
    void onUILoaded() override;
    bool downloadList();
    void refreshUrls(int index);
    void showCountryCode();
    void onCountryCodeBtn();
    void onClose();

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<Label> m_address{this, "lbl_addr"};
    Named<Label> m_countryCode{this, "lbl_country_code"};
    Named<Label> m_currentUrl{this, "lbl_current"};
    Ref<ItemList<serverListCell>> m_rows;
    std::vector<DevServer> m_servers;
    std::size_t m_countryIndex = 1;
    bool m_isClosing = false;
};
