/*
 * Lists the developer accounts and opens the pattern screen for the one whose button is pressed.
 * onUILoaded() builds the list and refresh() fills it. A cell keeps only the account's number,
 * which it hands to PasswordUI, so the pattern and the login are settled there.
 */
#include "Shell/LoginLayer.h"

#include "Base/DeveloperSettings.h"
#include "Modes/StageInterface.h"
#include "Shell/PasswordUI.h"
#include "Social/PortraitMgr.h"
#include "engine/Files.h"

#include <limits>

void LoginCell::onUILoaded()
{
    on("login_btn", [this] { onLogin(); });
}

void LoginCell::setAccount(const DeveloperAccount& account)
{
    m_number = account.number;
    setName("account_" + account.name);
    m_name->setString(account.name);
    const std::string picture = account.name + ".png";
    m_portrait->swapPicture(Files::exists(picture) ? picture : PortraitMgr::kDefault);
}

void LoginCell::onLogin() const
{
    StageInterface* stage = StageInterface::m_instance;
    // A second press while a PasswordUI is already on the stage opens no other one, and without a
    // stage there is nothing to add it to.
    if (!stage || stage->firstChild<PasswordUI>())
        return;
    if (const auto pattern = PasswordUI::createFromUIFile()) {
        pattern->m_account = m_number;
        stage->addChild(pattern, std::numeric_limits<int>::max());
    }
}

Ref<LoginLayer> LoginLayer::createFromUIFile()
{
    return readUI<LoginLayer>("login_xq");
}

void LoginLayer::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_accounts = make<ItemList<LoginCell>>(m_tableLayer, ListLayout{.item = "login_xq_cell"});
}

void LoginLayer::refresh()
{
    const std::vector<DeveloperAccount>& accounts = DeveloperSettings::instance()->accounts;
    // The lambda captures nothing and reads the settings anew for each cell, so the list must not
    // become shorter than the count given here without another refresh().
    m_accounts->show(accounts.size(), [](LoginCell& cell, int index) {
        cell.setAccount(DeveloperSettings::instance()->accounts[static_cast<std::size_t>(index)]);
    });
}
