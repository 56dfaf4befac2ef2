/*
 * Keeps JSON texts by owner, topic and id in one SQLite table, over a single connection held as
 * long as the object lives. The constructor makes the file if there is none, then opens and checks
 * it in either case. Reads and writes of records go through run(), which keeps a prepared
 * statement for each SQL text and turns SQLite's exceptions into StoreFault. begin(), commit() and
 * rollBack() share m_depth, which decides between a real transaction and a savepoint; a write
 * outside them is committed by itself.
 */
#include "server/Database.h"

#include "engine/Disk.h"
#include "engine/Files.h"

#include <SQLiteCpp/SQLiteCpp.h>

#include <filesystem>

namespace server {
namespace {

namespace fs = std::filesystem;

// create() stamps this number into the file as its user_version, and open() refuses a file that
// has another.
constexpr int kFormat = 1;
constexpr const char* kTables = "CREATE TABLE records (owner INTEGER NOT NULL, topic TEXT NOT NULL, "
                                "id INTEGER NOT NULL, value TEXT NOT NULL, PRIMARY KEY (owner, topic, id))";
// ranked() and countBefore() must keep to these very expressions and spell out topic = 'standing':
// SQLite uses an index on expressions only where the query has the same ones, and a partial index
// only where the query implies its WHERE.
constexpr const char* kIndex = "CREATE INDEX IF NOT EXISTS standings ON records (id, value ->> 'points' "
                               "DESC, value ->> 'reached', owner) "
                               "WHERE topic = 'standing'";

void noRows(SQLite::Statement&) {}

} // namespace

Database::Database(std::string file) : m_file(std::move(file))
{
    engine::expectReadable(m_file);
    try {
        if (!fs::exists(m_file))
            create();
        open();
    } catch (const SQLite::Exception& failure) {
        throw fault(failure.what());
    }
}

Database::~Database() = default;

/// It gets its name only when it is whole: so a file of that name without tables has been damaged.
void Database::create() const
{
    // In WAL mode, committed records may stand in the log alone, so a new file under the old name
    // would lose them.
    if (fs::exists(m_file + "-wal"))
        throw fault("it is gone, but its log is still there");
    const std::string fresh = m_file + ".new";
    if (!engine::Files::write(fresh, ""))
        throw fault("it cannot be made");
    {
        SQLite::Database connection(fresh, SQLite::OPEN_READWRITE);
        // No journal is needed, as a failure here leaves only an unfinished .new file. The
        // connection closes with this block, before the file is renamed.
        connection.exec("PRAGMA journal_mode = OFF; BEGIN; PRAGMA user_version = " + std::to_string(kFormat) +
                        "; " + kTables + "; COMMIT");
    }
    fs::rename(fresh, m_file);
}

void Database::open()
{
    if (fs::file_size(m_file) == 0) // SQLite would take it for a new one
        throw fault("it is empty");
    m_connection = std::make_unique<SQLite::Database>(m_file, SQLite::OPEN_READWRITE);
    // Set before the first access in WAL mode, so that SQLite does without shared memory and holds
    // its lock until the connection closes.
    m_connection->exec("PRAGMA locking_mode = EXCLUSIVE");
    if (m_connection->execAndGet("PRAGMA user_version").getInt() != kFormat)
        throw fault("it is not a store of this server");
    if (const std::string verdict = m_connection->execAndGet("PRAGMA quick_check(1)"); verdict != "ok")
        throw fault(verdict);
    // A whole file consists of full pages: with pages of 4096 bytes, one of 10000 bytes has 1808
    // left over and is refused.
    if (fs::file_size(m_file) % m_connection->execAndGet("PRAGMA page_size").getUInt() != 0)
        throw fault("its end is cut off");
    // The empty transaction takes the lock now, so that a conflict with another process shows at
    // the start and not at some later write.
    m_connection->exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; BEGIN EXCLUSIVE; COMMIT");
    m_connection->exec(kIndex);
}

StoreFault Database::fault(const std::string& what) const
{
    return StoreFault("the store " + m_file + " cannot be used: " + what);
}

template <class OnRow, class... Values>
void Database::run(const char* sql, const OnRow& onRow, const Values&... values)
{
    try {
        // The map keeps only a view of the text, so sql must outlive this object, as string
        // literals do. If preparing fails, the entry stays null and the next call tries again.
        auto& statement = m_statements[sql];
        if (!statement)
            statement = std::make_unique<SQLite::Statement>(*m_connection, sql);
        // The last run may have ended in an exception halfway, and SQLite binds no values to a
        // statement that has not been reset.
        statement->tryReset();
        [[maybe_unused]] int place = 0;
        (statement->bind(++place, values), ...);
        // onRow is called while the statement is still running, so it must not run the same SQL
        // text again: that would reset it.
        while (statement->executeStep())
            onRow(*statement);
    } catch (const SQLite::Exception& failure) {
        throw fault(failure.what());
    }
}

template <class... Values>
std::vector<Id> Database::numbers(const char* sql, const Values&... values)
{
    std::vector<Id> found;
    const auto take = [&](SQLite::Statement& row) { found.push_back(row.getColumn(0).getInt64()); };
    run(sql, take, values...);
    return found;
}

void Database::begin()
{
    // All savepoints can share one name, as SQLite takes the innermost of that name. The depth
    // rises only once the statement has succeeded.
    run(m_depth == 0 ? "BEGIN" : "SAVEPOINT part", noRows);
    ++m_depth;
}

void Database::commit()
{
    // A failed COMMIT leaves the depth as it was, so that rollBack() can still follow.
    run(m_depth == 1 ? "COMMIT" : "RELEASE part", noRows);
    --m_depth;
}

void Database::rollBack()
{
    if (--m_depth == 0) {
        m_connection->tryExec("ROLLBACK"); // after a failed write SQLite may have done it already
        return;
    }
    // ROLLBACK TO undoes the changes but leaves the savepoint open; RELEASE then removes it, so
    // that the next commit meets the right level.
    run("ROLLBACK TO part", noRows);
    run("RELEASE part", noRows);
}

std::optional<std::string> Database::read(const Key& key)
{
    std::optional<std::string> text;
    const auto take = [&](SQLite::Statement& row) { text = row.getColumn(0).getString(); };
    run("SELECT value FROM records WHERE owner = ? AND topic = ? AND id = ?", take, key.owner, key.topic,
        key.id);
    return text;
}

void Database::write(const Key& key, const std::string& text)
{
    run("INSERT INTO records VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value", noRows,
        key.owner, key.topic, key.id, text);
}

void Database::erase(const Key& key)
{
    run("DELETE FROM records WHERE owner = ? AND topic = ? AND id = ?", noRows, key.owner, key.topic, key.id);
}

std::vector<Id> Database::ids(Id owner, const std::string& topic)
{
    return numbers("SELECT id FROM records WHERE owner = ? AND topic = ? ORDER BY id", owner, topic);
}

// The search for digits only narrows the choice: for the value 12, a record containing 112 passes
// it and then fails the comparison.
std::vector<Id> Database::idsWith(Id owner, const std::string& topic, const std::string& field,
                                  std::int64_t value)
{
    // Parsing is what costs, so only records with these digits in them are. 0 and 1 may be written as flags.
    return numbers(
        "SELECT id FROM records WHERE owner = ?1 AND topic = ?2 AND (?4 IN (0, 1) OR instr(value, ?4)) "
        "AND value ->> ?3 = ?4 ORDER BY id",
        owner, topic, field, value);
}

std::vector<Id> Database::idsBetween(Id owner, const std::string& topic, const std::string& field,
                                     std::int64_t least, std::int64_t most)
{
    return numbers("SELECT id FROM records WHERE owner = ? AND topic = ? AND value ->> ? BETWEEN ? AND ? "
                   "ORDER BY id",
                   owner, topic, field, least, most);
}

std::vector<Key> Database::keys(Id owner)
{
    std::vector<Key> found;
    const auto take = [&](SQLite::Statement& row) {
        found.push_back({owner, row.getColumn(0).getString(), row.getColumn(1).getInt64()});
    };
    run("SELECT topic, id FROM records WHERE owner = ? ORDER BY topic, id", take, owner);
    return found;
}

std::vector<Id> Database::owners(const std::string& topic)
{
    return numbers("SELECT DISTINCT owner FROM records WHERE topic = ? ORDER BY owner", topic);
}

std::vector<Database::Ranked> Database::ranked(Id id, int skipped, int most)
{
    std::vector<Ranked> found;
    const auto take = [&](SQLite::Statement& row) {
        found.push_back({row.getColumn(0).getInt64(), row.getColumn(1).getInt64()});
    };
    // LIMIT comes before OFFSET, so most is bound before skipped: with skipped 10 and most 5, this
    // gives places 11 to 15.
    run("SELECT owner, value ->> 'points' FROM records WHERE topic = 'standing' AND id = ? "
        "ORDER BY value ->> 'points' DESC, value ->> 'reached', owner LIMIT ? OFFSET ?",
        take, id, most, skipped);
    return found;
}

// Example: owner 7 has 40 points, reached at 200. Owner 5 with 60 points and owner 3 with 40
// reached at 100 stand before him; owner 9 with 40 reached at 200 does not, as the lower owner
// goes first. That makes 2. The test for >= own.points changes no result, but gives the index a
// range to search. COUNT yields a row even when nothing matches, so front() has one to take.
int Database::countBefore(Id id, Id owner)
{
    return static_cast<int>(
        numbers("SELECT COUNT(*) FROM records, (SELECT value ->> 'points' AS points, value ->> 'reached' AS "
                "reached FROM records WHERE owner = ?2 AND topic = 'standing' AND id = ?1) AS own "
                "WHERE topic = 'standing' AND id = ?1 AND value ->> 'points' >= own.points AND "
                "(value ->> 'points' > own.points OR (value ->> 'reached', owner) < (own.reached, ?2))",
                id, owner)
            .front());
}

} // namespace server
