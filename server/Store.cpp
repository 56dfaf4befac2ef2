#include "server/Store.h"

#include <json/reader.h>

#include <algorithm>

namespace server {
namespace {

/// Far below what the reader takes: all that is written can be read again.
constexpr int kDeepestNesting = 32;

bool nestsDeeperThan(const Json::Value& value, int levels)
{
    return levels < 0 || std::any_of(value.begin(), value.end(), [&](const Json::Value& inner) {
               return nestsDeeperThan(inner, levels - 1);
           });
}

std::string nameOf(const Key& key)
{
    return "the record " + key.topic + " " + std::to_string(key.id) + " of " + std::to_string(key.owner);
}

} // namespace

void Store::transact(const std::function<void()>& work)
{
    writeChanges(); // of the transaction around this one
    m_database.begin();
    try {
        work();
        writeChanges();
        m_database.commit();
    } catch (...) {
        m_database.rollBack();
        closeSlots();
        for (const auto& [key, slot] : m_slots)
            load(key, *slot);
        throw;
    }
    closeSlots();
}

/// Those of the transaction that has ended, or each entry of a long request would look through the records of
/// all before it for changes.
void Store::closeSlots()
{
    std::erase_if(m_slots, [this](const auto& kept) { return kept.second->depth > m_database.depth(); });
}

void Store::erase(const Key& key)
{
    set(key, {});
}

Json::Value Store::get(const Key& key)
{
    const auto found = m_slots.find(key);
    return found == m_slots.end() ? read(key) : found->second->get();
}

void Store::set(const Key& key, const Json::Value& value)
{
    if (const auto found = m_slots.find(key); found != m_slots.end())
        found->second->set(value);
    else
        write(key, value);
}

Database& Store::search()
{
    writeChanges();
    return m_database;
}

void Store::load(const Key& key, Slot& slot)
{
    slot.set(read(key));
    slot.written = slot.get();
}

Json::Value Store::read(const Key& key)
{
    const std::optional<std::string> text = m_database.read(key);
    if (!text)
        return {};
    // Not json::parse(), which takes no bare numbers and texts.
    thread_local const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value value;
    if (!reader->parse(text->data(), text->data() + text->size(), &value, nullptr))
        throw StoreFault(nameOf(key) + " is damaged");
    return value;
}

void Store::write(const Key& key, const Json::Value& value)
{
    if (nestsDeeperThan(value, kDeepestNesting))
        throw std::invalid_argument(nameOf(key) + " is nested too deeply");
    if (value.isNull())
        m_database.erase(key);
    else
        m_database.write(key, json::compact(value));
}

void Store::writeChanges()
{
    for (const auto& [key, slot] : m_slots) {
        Json::Value value = slot->get();
        if (value == slot->written)
            continue;
        write(key, value);
        slot->written = std::move(value);
    }
}

} // namespace server
