// The test accounts that the developer's settings name. Each asks for its pattern.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/UILayer.h"

struct DeveloperAccount;

class LoginCell : public Layer
{
public:
    void setAccount(const DeveloperAccount& account);

private:
    void onUILoaded() override;
    void onLogin() const;

    Named<Label> m_name{this, "name"};
    Named<Picture> m_portrait{this, "portrait"};
    std::int64_t m_number = 0;
};

class LoginLayer : public UILayer
{
public:
    static Ref<LoginLayer> createFromUIFile();
    void refresh() override;

private:
    void onUILoaded() override;

    Named<Layer> m_tableLayer{this, "table_layer"};
    Ref<ItemList<LoginCell>> m_accounts;
};
