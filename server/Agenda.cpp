/*
 * Keeps a stored list of errands sorted by time and carries out those that are due. An Errand
 * registers its function under a name when it is constructed; plan() stores just that name, the
 * time and the player's id, and runDue() finds the function again by the name. An Errand must
 * therefore exist before runDue() meets its name.
 */
#include "server/Agenda.h"

#include "engine/Log.h"
#include "server/World.h"

namespace server {
namespace {

struct Appointment
{
    Time at = 0;
    std::string errand;
    Id player = 0;

    void fields(auto&& field)
    {
        field("time", at);
        field("errand", errand);
        field("user_id", player);
    }
};

struct Agenda
{
    static constexpr const char* kTopic = "agenda";

    std::vector<Appointment> appointments; ///< the earliest first

    void fields(auto&& field) { field("appointments", appointments); }
};

std::map<std::string, Errand::Work>& errands()
{
    static std::map<std::string, Errand::Work> byName;
    return byName;
}

} // namespace

Errand::Errand(const char* name, Work work) : m_name(name)
{
    errands()[name] = work;
}

void Errand::plan(Player player, Time at) const
{
    std::vector<Appointment>& all = player.world().state<Agenda>().appointments;
    // Behind those of the same time, so that what was planned first also runs first.
    all.insert(std::ranges::upper_bound(all, at, {}, &Appointment::at), {at, m_name, player.id()});
}

void Errand::runDue(World& world)
{
    for (auto next = nextTime(world); next && *next <= world.now(); next = nextTime(world)) {
        std::vector<Appointment>& all = world.state<Agenda>().appointments;
        const Appointment due = all.front();
        // Removed before the work runs, so a failing errand cannot block the later ones, and the
        // work may itself plan new ones.
        all.erase(all.begin());
        try {
            world.transact([&] { errands().at(due.errand)(world.player(due.player)); });
        } catch (const std::exception& fault) {
            engine::Log::write("Server: dropped the errand " + due.errand + ": " + fault.what());
        }
    }
}

std::optional<Time> Errand::nextTime(World& world)
{
    const std::vector<Appointment>& all = world.state<Agenda>().appointments;
    return all.empty() ? std::nullopt : std::optional(all.front().at);
}

} // namespace server
