// The file in which the server keeps everything: one table of JSON texts, in SQLite. What is committed is on
// the disk. A file that is damaged is reported and never replaced.
#pragma once

#include "server/Fields.h"

#include <compare>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace SQLite {
class Database;
class Statement;
} // namespace SQLite

namespace server {

/// The file cannot be read or written. Nothing of the running transaction is kept.
struct StoreFault : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

struct Key
{
    Id owner; ///< a player, or 0 for what all share
    std::string topic;
    Id id = 0; ///< 0 where the topic has only one record

    auto operator<=>(const Key&) const = default;
};

class Database
{
public:
    /// Makes the file when there is none, for its owner's eyes only, and keeps all others out of it.
    explicit Database(std::string file);
    ~Database();

    /// Transactions nest: an inner one is undone alone, and kept only with the outermost.
    void begin();
    void commit();
    void rollBack();
    /// How many transactions are open, one inside the other.
    int depth() const { return m_depth; }

    std::optional<std::string> read(const Key& key);
    void write(const Key& key, const std::string& text);
    void erase(const Key& key);

    /// All lists are in rising order.
    std::vector<Id> ids(Id owner, const std::string& topic);
    std::vector<Id> idsWith(Id owner, const std::string& topic, const std::string& field, std::int64_t value);
    std::vector<Id> idsBetween(Id owner, const std::string& topic, const std::string& field,
                               std::int64_t least, std::int64_t most);
    std::vector<Key> keys(Id owner);
    std::vector<Id> owners(const std::string& topic);

    /// Who has a record of this topic under the id, by its "points": the most first, and of equals the one
    /// who "reached" them earlier. These questions have an index, so that many players cost no more than few.
    static constexpr const char* kRankedTopic = "standing";
    struct Ranked
    {
        Id owner;
        std::int64_t points;
    };
    std::vector<Ranked> ranked(Id id, int skipped, int most);
    /// How many stand before that owner, who has a record himself.
    int countBefore(Id id, Id owner);

private:
    void create() const;
    void open();
    template <class OnRow, class... Values>
    void run(const char* sql, const OnRow& onRow, const Values&... values);
    template <class... Values>
    std::vector<Id> numbers(const char* sql, const Values&... values);
    StoreFault fault(const std::string& what) const;

    std::string m_file;
    std::unique_ptr<SQLite::Database> m_connection;
    std::map<std::string_view, std::unique_ptr<SQLite::Statement>> m_statements;
    int m_depth = 0;
};

} // namespace server
