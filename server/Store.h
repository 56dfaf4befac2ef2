// The records that a transaction works on. Each is read when it is first asked for, changed in place, and
// written back if it has changed. A reference to one holds until the transaction ends that asked for it.
#pragma once

#include "server/Database.h"

#include <functional>

namespace server {

class Store
{
public:
    explicit Store(std::string file) : m_database(std::move(file)) {}

    /// All of the work, or nothing of it when it throws. May be nested.
    void transact(const std::function<void()>& work);

    /// Null when there is none.
    template <class T>
    T* find(const Key& key)
    {
        Typed<T>& found = slot<T>(key);
        return found.exists ? &found.value : nullptr;
    }
    /// Made when there is none.
    template <class T>
    T& open(const Key& key)
    {
        Typed<T>& found = slot<T>(key);
        if (!found.exists)
            found.value = T();
        found.exists = true;
        return found.value;
    }
    void erase(const Key& key);

    /// Copies, of whatever type the record is. Null stands for none.
    Json::Value get(const Key& key);
    void set(const Key& key, const Json::Value& value);

    /// For questions across records; it has all changes so far.
    Database& search();

private:
    struct Slot
    {
        virtual ~Slot() = default;
        virtual Json::Value get() const = 0;
        virtual void set(const Json::Value& source) = 0;

        bool exists = false;
        Json::Value written;
        int depth = 0; ///< of the transaction that first asked for it
    };

    template <class T>
    struct Typed : Slot
    {
        Json::Value get() const override { return exists ? toJson(value) : Json::Value(); }
        void set(const Json::Value& source) override
        {
            value = fromJson<T>(source);
            exists = !source.isNull() || std::is_same_v<T, Json::Value>; // plain JSON can say "none" itself
        }

        T value;
    };

    template <class T>
    Typed<T>& slot(const Key& key)
    {
        auto found = m_slots.find(key);
        if (found == m_slots.end()) {
            auto made = std::make_unique<Typed<T>>();
            load(key, *made);
            made->depth = m_database.depth();
            found = m_slots.emplace(key, std::move(made)).first;
        }
        return dynamic_cast<Typed<T>&>(*found->second);
    }
    void closeSlots();
    void load(const Key& key, Slot& slot);
    Json::Value read(const Key& key);
    void write(const Key& key, const Json::Value& value);
    void writeChanges();

    Database m_database;
    std::map<Key, std::unique_ptr<Slot>> m_slots;
};

/// The records of one owner that are of one type and have an id each, such as the objects of a farm. The
/// type names its topic: `static constexpr const char* kTopic`.
template <class T>
class Records
{
public:
    Records(Store& store, Id owner) : m_store(store), m_owner(owner) {}

    /// Null when there is none.
    T* find(Id id) const { return m_store.find<T>({m_owner, T::kTopic, id}); }
    T& put(Id id, T value) const { return m_store.open<T>({m_owner, T::kTopic, id}) = std::move(value); }
    void erase(Id id) const { m_store.erase({m_owner, T::kTopic, id}); }

    std::vector<Id> ids() const { return m_store.search().ids(m_owner, T::kTopic); }
    /// Of those whose field of that key has the value.
    std::vector<Id> idsWith(const char* key, std::int64_t value) const
    {
        return m_store.search().idsWith(m_owner, T::kTopic, key, value);
    }
    /// Copies, in the order of their ids.
    std::vector<T> all() const { return copies(ids()); }
    /// Copies of those whose field of that key lies between these, or is one of them.
    std::vector<T> between(const char* key, std::int64_t least, std::int64_t most) const
    {
        return copies(m_store.search().idsBetween(m_owner, T::kTopic, key, least, most));
    }

private:
    std::vector<T> copies(const std::vector<Id>& ids) const
    {
        std::vector<T> found;
        for (const Id id : ids)
            found.push_back(fromJson<T>(m_store.get({m_owner, T::kTopic, id})));
        return found;
    }

    Store& m_store;
    Id m_owner;
};

} // namespace server
