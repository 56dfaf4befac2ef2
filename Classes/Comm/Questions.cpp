/*
 * Weighs the serial of each answered question against the serials of what has left since, to
 * decide whether the answer is applied and whether the question is asked again. note() files
 * questions by serial and deeds by topic; judge() takes the question out and compares. Serials
 * must grow in the order in which note() sees them, or late answers go unnoticed.
 */
#include "Comm/Questions.h"

#include "engine/Json.h"

#include <algorithm>

using namespace engine;

namespace {

// judge() repeats a question after the first and the second withheld answer, but not after the
// third.
constexpr int kMostWithheld = 3; // in a row

bool isOfShownFarm(const CommAction& question)
{
    return question.about != CommTopic::Everything && haveInCommon(question.about, CommTopic::ShownFarm);
}

} // namespace

void Questions::note(const Request& request)
{
    const CommAction* action = request.action;
    m_lastSerial = json::integer(request.body, "serial");
    if (action->kind == CommAction::Journey) {
        m_lastJourney = m_lastSerial;
        // On the new farm, the next answer to these counts as a first one again.
        std::erase_if(m_known, [](const CommAction* known) { return isOfShownFarm(*known); });
    } else if (!action->isDeed()) {
        m_asked.insert_or_assign(m_lastSerial, request);
        m_latest.insert_or_assign(action, request);
    } else {
        m_lastAbout[action->about] = m_lastSerial;
        // Kinds other than Deed outdate what shares their topic, but not the questions about
        // everything.
        if (action->kind == CommAction::Deed)
            m_lastDeed = m_lastSerial;
    }
}

void Questions::noteNews(CommTopic about)
{
    // After serial 7 the news counts as 8: question 7 is outdated, a later one with serial 8 is
    // not.
    m_lastAbout[about] = m_lastSerial + 1;
}

Questions::Verdict Questions::judge(std::int64_t serial, bool isWithheld)
{
    m_judged.reset();
    const auto found = m_asked.find(serial);
    // Deeds and journeys are not filed in m_asked, so their results are applied and not repeated.
    if (found == m_asked.end())
        return {};
    const Request request = std::move(found->second);
    m_asked.erase(found);

    const CommAction* question = request.action;
    if (isOfLastFarm(*question, serial))
        return {.isApplied = !isWithheld};
    m_judged = request;
    const bool isLate = isOutdated(*question, serial);
    const bool isFirst = question->kind != CommAction::Refresh && !m_known.contains(question);
    Verdict verdict{.isApplied = !isWithheld && (!isLate || isFirst)};
    if (verdict.isApplied)
        m_known.insert(question);
    m_withheld[question] = isWithheld ? m_withheld[question] + 1 : 0;
    // A first answer that is late is both applied and asked for again.
    if (isWithheld ? m_withheld[question] < kMostWithheld : isLate)
        verdict.again = request;
    return verdict;
}

bool Questions::isOutdated(const CommAction& question, std::int64_t serial) const
{
    if (question.about == CommTopic::Everything)
        return m_lastDeed > serial;
    return std::ranges::any_of(m_lastAbout, [&](const auto& deed) {
        return deed.second > serial && haveInCommon(deed.first, question.about);
    });
}

bool Questions::isOfLastFarm(const CommAction& question, std::int64_t serial) const
{
    return isOfShownFarm(question) && serial < m_lastJourney;
}

std::vector<Questions::Request> Questions::about(CommTopic deed) const
{
    std::vector<Request> questions;
    for (const auto& [question, request] : m_latest) {
        if (question->about == CommTopic::Everything || !haveInCommon(question->about, deed) ||
            isOfLastFarm(*question, json::integer(request.body, "serial")))
            continue;
        questions.push_back(request);
        // Only the copy loses it; m_latest keeps the request whole.
        if (!isOfShownFarm(*question)) // no screen waits for it this time
            questions.back().body.removeMember("attachment");
    }
    return questions;
}

void Questions::clear()
{
    *this = {};
}
