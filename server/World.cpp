#include "server/World.h"

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <filesystem>

namespace server {

World::World(std::string file, std::string samples)
    : m_file(std::move(file)),
      m_samples(std::move(samples)),
      m_committed(engine::Files::read(m_file)),
      m_state(Json::objectValue)
{
    std::string fault;
    if (m_committed.empty() || (engine::json::parse(m_committed, m_state, &fault) && m_state.isObject()))
        return;
    engine::Log::write("Server: " + m_file + " is broken and set aside: " + fault);
    std::error_code ignored;
    std::filesystem::rename(m_file, m_file + ".broken", ignored);
    m_committed.clear();
    rollBack();
}

Json::Value& World::player(std::int64_t loginId)
{
    return m_state["players"][std::to_string(loginId)];
}

Json::Value World::sample(const std::string& name) const
{
    const std::string file = m_samples + "/" + name + ".json";
    Json::Value value;
    std::string fault;
    if (!engine::json::parseRelaxed(engine::Files::read(file), value, &fault))
        engine::Log::write("Server: " + file + ": " + fault);
    return value;
}

std::int64_t World::now() const
{
    return engine::Clock::seconds() + m_clockOffset;
}

void World::setNow(std::int64_t seconds)
{
    m_clockOffset = seconds - engine::Clock::seconds();
}

std::uint32_t World::chance(std::uint32_t count)
{
    return count == 0 ? 0 : static_cast<std::uint32_t>(m_chance()) % count;
}

void World::commit()
{
    std::string text = engine::json::indented(m_state);
    if (text == m_committed)
        return;
    m_committed = std::move(text);
    engine::Files::write(m_file, m_committed);
}

void World::rollBack()
{
    if (!engine::json::parse(m_committed, m_state))
        m_state = Json::objectValue;
}

} // namespace server
