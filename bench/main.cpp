// Runs the benchmarks, and ends with one table: each aim, its figure, and where that comes from. Aims hold
// for an optimised build on a machine that does nothing else. The exit status tells only whether all
// benchmarks worked.
#include "engine/Log.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>
#include <optional>

namespace {

// Runs the registered benchmarks and sets their figures against a table of upper limits. Reporter
// passes each group of runs on to the console and keeps a copy; when the library calls Finalize at
// the end, figureOf looks up the figure for each row of kAims. A missed aim changes only the word
// printed in its row, while main takes the exit status from haveAllWorked.
constexpr std::string_view kTime = "Time"; // not a counter: the benchmark's own column, in milliseconds

// The views have to come from string literals: Finalize prints them through data() with %s, which
// needs the closing zero.
struct Aim
{
    const char* what;
    double most;
    std::string_view benchmark; ///< of several that begin so, the worst counts
    std::string_view counter;
};

// The benchmark's name is matched as a prefix, so it must be long enough: without its last slash,
// serverAction/players:1/ would also match the runs with 100 players. A row whose benchmark has
// not run shows a dash.
constexpr Aim kAims[] = {
    {"Busy farm: update and submission, near", 2, "farmUpdateAndSubmit/near", "work_ms"},
    {"Busy farm: update and submission, far", 2, "farmUpdateAndSubmit/far", "work_ms"},
    {"Busy farm: frame against bare loop, near", 1.2, "farmWholeFrame/near", "times_bare"},
    {"Busy farm: frame against bare loop, far", 1.2, "farmWholeFrame/far", "times_bare"},
    {"Busy farm: built from its reply", 150, "farmBuiltFromItsReply", "first_ms"},
    {"Busy farm: first pan and zoom", 33, "farmFirstPanAndZoom", "longest_ms"},
    {"Busy farm: dragging an object", 1, "farmDragAnObject", "added_ms"},
    {"Busy farm: heap after 100 visits", 1, "farmVisitAndReturn", "grown_percent"},
    {"Farm with all events: update and submission", 2, "farmWithAllEvents", "work_ms"},
    {"A deed for a whole bingo card", 0.05, "bingoCountsADeed", kTime},
    {"The bingo card opens and plays a line", 33, "bingoCardPlaysALine", "longest_ms"},
    {"A path across the map", 2, "path", kTime},
    {"Zooming over 32 outlined labels", 33, "zoomOverOutlinedLabels", "longest_ms"},
    {"The shop opens with 3,000 kinds", 33, "openShop", "longest_ms"},
    {"A swipe over 200 fields", 33, "swipeOverFields", "longest_ms"},
    {"500 running queues", 0.5, "runningQueues", "added_ms"},
    {"A file of 500 events is read", 50, "readEvents", kTime},
    {"A change of stock with the board open", 1, "stockChangeWithBoardOpen", "added_ms"},
    {"200 portraits arrive", 33, "portraitsArrive", "longest_ms"},
    {"60 walking residents", 0.5, "sixtyResidentsWalk", "added_ms"},
    {"List and book of 500 residents", 33, "manyResidents", "longest_ms"},
    {"A deed among 500 achievements", 0.05, "countADeedWith500Achievements", kTime},
    {"A catch and all that counts it", 0.05, "countACatch", kTime},
    {"A list of 2,000 followers", 33, "manyFollowers", "longest_ms"},
    {"A gacha with 500 prizes", 33, "manyPrizes", "longest_ms"},
    {"A battle with ten taps a second", 33, "tappedBattle", "longest_ms"},
    {"A fight for a fish with ten taps a second", 33, "fightFish", "longest_ms"},
    {"A box of 1,000 mails", 33, "manyMails", "longest_ms"},
    {"The same at the fishing grounds", 33, "manyFishingMails", "longest_ms"},
    {"A tool box with 500 rods", 33, "manyRods", "longest_ms"},
    {"Composing, with 500 rods to choose from", 33, "rodsToCompose", "longest_ms"},
    {"300 pieces: entering against a visit", 1, "enterFullRoom", "times_visit"},
    {"300 pieces: dragging one", 33, "dragThroughFullRoom", "longest_ms"},
    {"300 pieces: laying a floor", 33, "layFloorInFullRoom", "longest_ms"},
    {"300 pieces: thirty lodgers among them", 33, "walkThroughFullRoom", "longest_ms"},
    {"A shop for the house with 1,000 things", 33, "openFullShop", "longest_ms"},
    {"A list of 1,000 visitors of the house", 33, "manyVisitors", "longest_ms"},
    {"From the tap to a friend's farm", 500, "tapToFriendsFarm", "beyond_delays_ms"},
    {"A server action with 1 player", 5, "serverAction/players:1/", kTime},
    {"A server action with 100 players", 5, "serverAction/players:100/", kTime},
    {"2,220 sowings and harvests hold up others", 2000, "serverLongestRequest", kTime},
    {"200 players arrive: the slowest hundredth", 300, "serverManyArrive", "slowest_hundredth_ms"},
    {"A ranking of 10,000 players", 5, "serverRanking/players:10000/", kTime},
};

class Reporter : public benchmark::ConsoleReporter
{
public:
    // Switches off colours and the tabular layout of counters.
    Reporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override
    {
        ConsoleReporter::ReportRuns(runs);
        m_runs.insert(m_runs.end(), runs.begin(), runs.end());
    }

    void Finalize() override
    {
        std::printf("\n%-42s %9s %6s %-7s  %s\n", "Aim", "Measured", "Most", "", "Benchmark, counter");
        for (const Aim& aim : kAims) {
            const std::optional<double> figure = figureOf(aim);
            std::printf("%-42s ", aim.what);
            figure ? std::printf("%9.3f", *figure) : std::printf("%9s", "-");
            // The empty case is tested before the figure is read. A figure equal to the limit
            // still counts as met.
            std::printf(" %6g %-7s  %s, %s\n", aim.most,
                        !figure               ? ""
                        : *figure <= aim.most ? "met"
                                              : "MISSED",
                        aim.benchmark.data(), aim.counter.data());
        }
    }

    // True as well when nothing has run.
    bool haveAllWorked() const { return std::ranges::none_of(m_runs, &Run::error_occurred); }

private:
    /// Nothing when its benchmark was left out or has failed.
    std::optional<double> figureOf(const Aim& aim) const
    {
        std::optional<double> worst;
        for (const Run& run : m_runs) {
            // Repetitions add runs for the mean, the deviation and the like, which are not
            // measurements of their own.
            if (run.run_type != Run::RT_Iteration || !run.benchmark_name().starts_with(aim.benchmark))
                continue;
            // One failure voids the figure, even if other runs with this prefix have worked.
            if (run.error_occurred)
                return {};
            // The library keeps the total in seconds, whatever unit a benchmark prints: 0.6 s over
            // 500 iterations gives 1.2 ms. A counter must have been set by the run, since at
            // throws for an unknown name.
            const double figure = aim.counter == kTime
                                      ? 1000 * run.real_accumulated_time / static_cast<double>(run.iterations)
                                      : run.counters.at(std::string(aim.counter)).value;
            // The first figure starts the comparison in place of a zero: 12, 40 and 31 give 40.
            worst = std::max(worst.value_or(figure), figure);
        }
        return worst;
    }

    std::vector<Run> m_runs;
};

} // namespace

int main(int count, char** words)
{
    // OpenAL Soft reads this when it looks for a device, and null plays without one. The 0 keeps a
    // value that is already set, so a caller can choose another driver.
    setenv("ALSOFT_DRIVERS", "null", 0);
    engine::Log::setEcho(false);
    benchmark::Initialize(&count, words);
    // Initialize takes out the flags that it knows, so whatever is left here is an error.
    if (benchmark::ReportUnrecognizedArguments(count, words))
        return EXIT_FAILURE;
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    benchmark::Shutdown();
    return reporter.haveAllWorked() ? EXIT_SUCCESS : EXIT_FAILURE;
}
