// Runs the sequences of one part of a UI file: keys over time for the place, look and picture of its nodes,
// with sounds and calls. It hangs on the part's root as its attachment.
#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct PlayerPart;

struct SequenceInfo
{
    std::string name;
    float length = 0; ///< seconds
};

class Player : public RefCounted
{
public:
    /// The player of a part's root: every root read from a file has one. Null for other nodes.
    static Player* of(const Node* root);

    /// Replaces the running sequence, or starts the same one anew. The first keys hold when the call returns.
    /// An unknown name changes nothing at all and answers false.
    bool run(const std::string& name, float speed = 1);
    /// First ends the actions of the root, which otherwise go on beside the sequence.
    bool runAlone(const std::string& name);
    /// What the file marks to start by itself.
    void runAutoPlay();
    /// Everything stays as it is, and no end is reported.
    void stop();

    bool has(const std::string& name) const;
    /// Seconds; 0 for an unknown name.
    float length(const std::string& name) const;
    /// In the order of their names.
    const std::vector<SequenceInfo>& sequences() const;
    /// Empty when none runs, as inside the completion call.
    std::string running() const;

    /// Called at the end of the sequence that runs then, once. A replaced sequence reports nothing.
    void onEnd(std::function<void()> done);
    /// Called at every end, turns of a loop included, until it is replaced.
    void onEveryEnd(std::function<void()> done);
    /// Takes the node out of the scene at the next end, after the completion call.
    void removeAtEnd(Node* node);
    /// What follows at the end of a sequence; empty: nothing. Holds for this player only.
    void chain(const std::string& name, const std::string& next);

    /// The keys of the root move this node from now on.
    void setRoot(Node* root);
    Node* root() const;
    /// The files that a sequence will play, for loading them early.
    std::vector<std::string> soundsOf(const std::string& name) const;

    /// One frame of all players. The frame loop does this.
    static void stepAll(double seconds);

    explicit Player(PlayerPart part);
    ~Player() override;

private:
    struct State;
    std::unique_ptr<State> m_state;
};

} // namespace engine
