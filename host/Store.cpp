/*
 * Carries a purchase from the payment window to the game server and back to the game. doPurchase
 * signs a receipt and opens the window; a paid outcome goes to charge, which writes the order into
 * the book before deliver posts it. An order leaves the book when the game calls finishPurchase or
 * the server refuses it. One that got no answer therefore stays, and initialize delivers it again.
 * Answers to the game, refusals included, go through m_courier.
 */
#include "host/Store.h"

#include "Base/STR.h"
#include "Net/zunoCurl.h"
#include "Toolkit/readUI.h"
#include "engine/Files.h"
#include "engine/Label.h"
#include "engine/MainThread.h"
#include "engine/Named.h"
#include "engine/SafeJson.h"
#include "engine/Scene.h"
#include "host/PhoneWindow.h"
#include "koravel/StandIn.h"
#include "server/Billing.h"

#include <filesystem>

namespace host {

using namespace engine;
using namespace velmorax::koravel;

namespace {

constexpr std::int32_t kNotPaid = -1;
constexpr double kLongestSilence = 10; // of the game server

enum class Outcome
{
    Paid,
    PaidLate,
    Failed,
    Cancelled
};

// Tells its outcome once, by whichever way it ends first: a button, going back, or leaving the
// scene.
class StoreWindow : public PhoneWindow
{
public:
    using Chosen = std::function<void(Outcome)>;

    static void show(const std::string& title, const std::string& price, Chosen chosen)
    {
        Scene* scene = Scene::running();
        const auto window = readUI<StoreWindow>("store_window");
        // Without a scene or a layout the caller still gets an answer, so no purchase is left
        // hanging.
        if (!scene || !window)
            return chosen(Outcome::Failed);
        window->m_title->setString(title);
        window->m_price->setString(price);
        window->m_chosen = std::move(chosen);
        scene->addChild(window, kHighestZ);
    }

    // Answers for a window that is taken away before the player has chosen. After a choice
    // m_chosen is empty, and this tells nothing.
    void onExit() override
    {
        Layer::onExit();
        tell(Outcome::Cancelled);
    }

protected:
    void goBack() override { end(Outcome::Cancelled); }

private:
    void onUILoaded() override
    {
        on("onPay", [this] { end(Outcome::Paid); });
        on("onLate", [this] { end(Outcome::PaidLate); });
        on("onFail", [this] { end(Outcome::Failed); });
        on("onCancel", [this] { end(Outcome::Cancelled); });
    }

    void end(Outcome outcome)
    {
        // Were the window to leave the scene before tell is reached, onExit would report Cancelled
        // in place of this outcome.
        run(removeSelf());
        tell(outcome);
    }

    void tell(Outcome outcome)
    {
        // Emptied before the call, so that a second tell, even one made from within the callback,
        // finds nothing to call.
        if (const Chosen chosen = std::exchange(m_chosen, {}))
            chosen(outcome);
    }

    Named<Label> m_title{this, "store_product"};
    Named<Label> m_price{this, "store_price"};
    Chosen m_chosen;
};

Json::Value readCatalogue()
{
    Json::Value products;
    json::parseRelaxed(Files::read("store_catalogue.json"), products);
    return products;
}

std::string bookFile()
{
    return Files::writablePath() + "store.json";
}

void forget(const std::string& orderId)
{
    Json::Value book = SafeJson::read(bookFile());
    // Writes only when the order was there; forgetting it a second time changes nothing.
    if (book.removeMember(orderId, nullptr))
        SafeJson::write(bookFile(), book);
}

/// Empty when the store has no dealings with that server.
std::string secretBeside(const std::string& authorities)
{
    // Puts the secret's file name in place of the last part of the path. Empty authorities would
    // name a file in the working directory, hence the check below.
    const auto file = std::filesystem::path(authorities).replace_filename(server::kStoreSecretFile);
    return authorities.empty() ? "" : Files::read(std::filesystem::absolute(file).string());
}

/// The phone's own server has another port each time it starts.
std::string atPresentServer(const std::string& address)
{
    const auto path = address.find('/', std::string_view("https://").size());
    return StandIn::instance().getGameServerUrl() + address.substr(std::min(path, address.size()));
}

bool isInKorea()
{
    return STR::g_locale == "ko";
}

std::string inGroupsOfThree(std::string digits)
{
    // Signed, so that short numbers end the loop instead of wrapping round. "1234567" gets its
    // commas at 4 and then 1, giving "1,234,567"; "500" starts at 0 and stays as it is.
    for (auto place = std::ssize(digits) - 3; place > 0; place -= 3)
        digits.insert(place, ",");
    return digits;
}

BillingProductInfo describe(const std::string& id, const Json::Value& product)
{
    // The language decides the currency. A price of "5500" stays plain in the price field and only
    // the displayed one becomes "5,500원".
    if (const std::string won = json::text(product, "KRW"); isInKorea())
        return {id, "KRW", won, inGroupsOfThree(won) + "원", "KR"};
    const std::string dollars = json::text(product, "USD");
    return {id, "USD", dollars, "$" + dollars, "US"};
}

} // namespace

bool Store::hasOrders()
{
    return !SafeJson::read(bookFile()).empty();
}

Store::Store(const Options& options) : m_authorities(options.authorities) {}

Store::~Store()
{
    // m_courier is destroyed after this body has run, so a post still under way can see the flag
    // through setAbandoned and give up.
    m_isEnding = true;
}

void Store::getProductInfo(const std::vector<std::string>& productIds, Products received)
{
    const Json::Value catalogue = readCatalogue();
    std::vector<BillingProductInfo> known;
    // Unknown ids are left out without an error, so the list may be shorter than the one asked
    // for, or empty.
    for (const std::string& id : productIds)
        if (catalogue.isMember(id))
            known.push_back(describe(id, catalogue[id]));
    // The refusal is settled here, when the call is made, and not when the courier gets to it.
    m_courier.post([received = std::move(received), known = std::move(known),
                    error = StandIn::instance().refusal(StandIn::Call::Prices)] {
        received(!error, error ? std::vector<BillingProductInfo>() : known, error.value_or(Error()));
    });
}

void Store::doPurchase(const std::string& productId, const std::string&, const std::string& callbackUrl,
                       Purchased ended, const std::string& returnParam, const std::string&)
{
    const std::string secret = secretBeside(m_authorities);
    const Json::Value product = json::member(readCatalogue(), productId);
    if (secret.empty() || product.isNull())
        return refuse(ended, {kNotPaid, "this store cannot sell that for this server"});

    // returnParam serves as the order's id: charge files the order under it, and finishPurchase
    // strikes it out by it.
    server::Receipt receipt{returnParam, productId, StandIn::instance().getUserKey()};
    receipt.signature = receipt.signatureBy(secret);
    const Json::Value order = server::record({{"receipt", server::toJson(receipt)}, {"to", callbackUrl}});
    // Cancelled and Failed leave the book untouched. Paid and PaidLate take the same way and
    // differ only in the delay, 0 or kLateSeconds.
    const auto chosen = [this, order, ended = std::move(ended)](Outcome outcome) {
        if (outcome == Outcome::Cancelled)
            refuse(ended, {errors::kPurchaseCancelled, "cancelled"});
        else if (outcome == Outcome::Failed)
            refuse(ended, {kNotPaid, "the payment has failed"});
        else
            charge(order, outcome == Outcome::PaidLate ? kLateSeconds : 0, ended);
    };
    StoreWindow::show(json::text(product, product.isMember(STR::g_locale) ? STR::g_locale : "en"),
                      describe(productId, product).displayPrice, chosen);
}

void Store::charge(const Json::Value& order, float answerAfter, const Purchased& ended)
{
    const std::string id = json::text(order["receipt"], "order_id");
    Json::Value book = SafeJson::read(bookFile());
    book[id] = order;
    // An order that cannot be kept is not delivered either, since nothing could repeat it after a
    // lost answer.
    if (!SafeJson::write(bookFile(), book))
        return refuse(ended, {kNotPaid, "the order cannot be written down"});

    // Keeps initialize from delivering the order as well while it waits here. Even a delay of 0
    // passes through the scheduler.
    m_lateOrders.insert(id);
    Scheduler::schedule(this, id, after(answerAfter), [this, id, order, ended](float) {
        m_lateOrders.erase(id);
        deliver(order, ended);
    });
}

void Store::initialize(Purchased pending)
{
    const Json::Value book = SafeJson::read(bookFile());
    const std::string secret = secretBeside(m_authorities);
    for (const std::string& id : book.getMemberNames()) {
        const auto receipt = server::fromJson<server::Receipt>(json::member(book[id], "receipt"));
        // Signs the stored receipt again with this server's secret; one signed with another secret
        // differs and stays in the book.
        const bool isForThisServer = receipt.signature == receipt.signatureBy(secret);
        if (!isForThisServer || m_lateOrders.contains(id))
            continue;
        Json::Value order = book[id];
        // Changes only this copy; the book keeps the old address.
        order["to"] = atPresentServer(json::text(order, "to"));
        deliver(order, pending);
    }
}

void Store::finishPurchase(const std::string& returnParam)
{
    forget(returnParam);
}

// Calls ended once, except for another player's order: then it is not called at all, and the book
// stays as it is.
void Store::deliver(const Json::Value& order, const Purchased& ended)
{
    const Json::Value& receipt = json::member(order, "receipt");
    if (json::text(receipt, "user_key") != StandIn::instance().getUserKey())
        return; // it waits for its own player
    m_courier.post([this, ended, id = json::text(receipt, "order_id"), address = json::text(order, "to"),
                    body = json::compact(receipt)] {
        zunoCurl client;
        client.setAuthorities(m_authorities);
        client.setStillSeconds(kLongestSilence);
        client.setAbandoned([this] { return m_isEnding.load(); });
        // Stays null when the post fails, so the order counts as not refused and is kept.
        Json::Value answer;
        if (client.performPost(address, body, false) == 0)
            json::parse(client.getLastWebResponse(), answer);

        if (json::flag(answer, "taken"))
            return ended(true, "paid", id, {});
        // Where a store would give the money back. Without an answer it tries again at the next login.
        if (answer.isObject() && answer.isMember("refused"))
            MainThread::post([id] { forget(id); });
        ended(false, "", "", {kNotPaid, "the game server has not taken the receipt"});
    });
}

void Store::refuse(const Purchased& ended, Error error)
{
    m_courier.post([ended, error = std::move(error)] { ended(false, "", "", error); });
}

} // namespace host
