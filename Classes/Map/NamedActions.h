// The actions of one figure by name, of which one plays at a time.
#pragma once

#include "Engine.h"
#include "engine/Action.h"

#include <map>
#include <string>

class NamedActions
{
public:
    explicit NamedActions(Node& figure) : m_figure(figure) {}

    /// A name keeps its first action.
    void insert(const std::string& name, Action action) { m_actions.try_emplace(name, std::move(action)); }
    /// Forgets the names; what runs goes on.
    void clear() { m_actions.clear(); }

    /// In place of the one that plays. An unknown name only stops that one.
    void play(const std::string& name);
    /// Holds all the figure's actions until this one is over.
    void interrupt(const std::string& name);
    void stop();
    const std::string& current() const { return m_current; }

private:
    Node& m_figure;
    std::map<std::string, Action> m_actions;
    std::string m_current;
    ActionId m_run = 0;
};
