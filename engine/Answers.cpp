/*
 * Collects the handlers a node is given for its selectors and finds the one for a selector.
 * Handlers that take a number are wrapped, so both sorts come back as one type.
 */
#include "engine/Answers.h"

#include "engine/Named.h"

namespace engine {
namespace {

void add(std::unique_ptr<Answers>& answers, Answers::Answer answer)
{
    if (!answers)
        answers = std::make_unique<Answers>();
    answers->all.push_back(std::move(answer));
}

} // namespace

void Node::on(const char* selector, std::function<void()> handler)
{
    on(selector, [handler = std::move(handler)](Node*) { handler(); });
}

void Node::on(const char* selector, PressHandler handler)
{
    add(m_answers, {selector, std::move(handler), {}});
}

void Node::on(const char* pattern, std::function<void(int)> handler)
{
    add(m_answers, {pattern, {}, std::move(handler)});
}

PressHandler Answers::find(const std::string& selector) const
{
    // From the back, so that a later handler wins over an earlier one.
    for (auto answer = all.rbegin(); answer != all.rend(); ++answer) {
        if (answer->plain && answer->selector == selector)
            return answer->plain;
        // Below 0 counts as no match, while 0 is a valid number.
        if (const int number = answer->numbered ? numberIn(answer->selector, selector) : -1; number >= 0)
            return [handler = answer->numbered, number](Node*) { handler(number); };
    }
    return {};
}

} // namespace engine
