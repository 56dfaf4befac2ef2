#include "Shell/DevSupport.h"

#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Net/zunoCurl.h"
#include "Net/zunoDefaults.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Scene.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr const char* kCountryCodes[] = {"JP", "KR", "TW", "TH", "HK", "UNK"};
constexpr const char* kListPath = "/files/tobbinmoor_server_list.json";
constexpr const char* kUsualServer = "dev_KR";

/// Over HTTPS, unless the developer's settings name another way.
std::string listAddress()
{
    const std::string& web = DeveloperSettings::instance()->web;
    return (web.find("//") == web.npos ? "https://" : "") + web + kListPath;
}

} // namespace

std::optional<DevServer> DevServer::parse(const std::string& name, const std::string& url)
{
    const std::size_t slashes = url.find("//");
    if (slashes == url.npos)
        return logAssert("Invalid url. no //"), std::nullopt;
    const std::size_t host = slashes + 2;
    return DevServer{name, slashes == 0 ? "https://" : url.substr(0, host),
                     url.substr(host, url.find('/', host) - host)};
}

void serverListCell::setServer(const DevServer& server)
{
    setName("server_" + server.name);
    m_text->setString(server.name + " : " + server.scheme + server.host);
}

Ref<Scene> DevSupport::scene()
{
    const auto screen = readUI<DevSupport>("select_server");
    if (!screen)
        return nullptr;
    auto scene = make<Scene>();
    scene->addChild(screen);
    return scene;
}

bool DevSupport::downloadList()
{
    const std::string file = Files::writablePath() + "server_list.json";
    zunoCurl client;
    client.setAuthorities(EnvMgr::instance()->authorities);
    if (!client.performDownload(listAddress(), file)) {
        std::remove(file.c_str());
        ScreenLog::instance()->trace("server_list download failure : %s", client.getLastCurlError().c_str());
        return false;
    }
    Json::Value list;
    if (!json::parse(Files::read(file), list) || !(list.isArray() || list.isObject()))
        return logAssert("server list is invalid"), false;
    for (const Json::Value& entry : list)
        if (json::flag(entry, "enable"))
            if (const auto server =
                    DevServer::parse(json::text(entry, "server_name"), json::text(entry, "url")))
                m_servers.push_back(*server);
    return true;
}

void DevSupport::onUILoaded()
{
    on("close", [this] { onClose(); });
    on("on_country_code", [this] { onCountryCodeBtn(); });
    if (downloadList())
        m_currentUrl->setString("current url : " + zunoDefaults::ZUNOCURL_BASE_URL());
    else
        m_servers = {{"alpha_KR", "https://", DeveloperSettings::instance()->host},
                     {"real_KR", "https://", "NA"}};

    m_rows = make<ItemList<serverListCell>>(m_tableLayer, ListLayout{.item = "select_server_cell"});
    m_rows->onTap([this](serverListCell&, int index) { refreshUrls(index); });
    m_rows->show(m_servers.size(), [servers = m_servers](serverListCell& row, int index) {
        row.setServer(servers[static_cast<std::size_t>(index)]);
    });
    if (m_servers.empty()) {
        if (const auto box = MsgBox::createWithFormat("Check Network and retry")) {
            box->setSelector([] { Engine::end(); });
            addChild(box);
        }
    } else {
        const auto usual =
            std::ranges::find(m_servers.rbegin(), m_servers.rend(), kUsualServer, &DevServer::name);
        refreshUrls(usual == m_servers.rend() ? 0 : static_cast<int>(m_servers.rend() - usual) - 1);
    }
    showCountryCode();
}

void DevSupport::refreshUrls(int index)
{
    if (m_isClosing)
        return;
    const DevServer& server = m_servers[static_cast<std::size_t>(index)];
    m_address->setString(server.name);
    DeveloperSettings::instance()->chosenServer = server.scheme + server.host;
    EnvMgr::instance()->serverDomain = server.scheme + server.host;
    ScreenLog::instance()->trace("%s ; %s", server.name.c_str(), zunoDefaults::ZUNOCURL_BASE_URL().c_str());
}

void DevSupport::showCountryCode()
{
    const char* code = kCountryCodes[m_countryIndex];
    m_countryCode->setString(std::string("CountryCode : ") + code);
    DeveloperSettings::instance()->chosenCountry = code;
    EnvMgr::instance()->countryCode = code;
}

void DevSupport::onCountryCodeBtn()
{
    m_countryIndex = (m_countryIndex + 1) % std::size(kCountryCodes);
    showCountryCode();
}

void DevSupport::onClose()
{
    if (!std::exchange(m_isClosing, true))
        GameApp::instance()->showSplash(true);
}
