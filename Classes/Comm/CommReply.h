// How a reply is read. The game acts before it asks, so most handlers only hear that the server agrees:
//
//     void Comm::processObjectMove(Json::Value& value)
//     {
//         confirm(__func__, value, {"ObjectMove failure."});
//     }
//
// They differ in what a refusal means. After confirm() the game and the server disagree about what the player
// has, and the session starts anew on whatever stage is shown. After check() the game puts it right itself.
// With refusalOf() it does so for what a player can bring about.
#pragma once

#include "Comm/Comm.h"
#include "engine/Json.h"

#include <initializer_list>
#include <string>
#include <type_traits>

struct Failure
{
    std::string text = {};            ///< for the log; empty: after the handler
    const char* detail = "message";   ///< where the server gives its reason
    const char* list = "result_list"; ///< where the results stand
};

constexpr const char* kErrorName = "error_name";

/// Each handler first writes down what it got, under its own name.
void traceReply(const char* handler, const Json::Value& reply);
/// For what the server has refused and the game takes for done. Both texts are only logged.
void restartSession(const std::string& text, const std::string& serverText);
void restartSession(const char* handler, const Json::Value& refused, const Failure& failure);
/// For what check() has found, and the game cannot put right.
void restartAfterRefusal(const Json::Value& reply, const std::string& text);
void logRefusal(const char* handler, const Failure& failure);
/// The overlay that has waited for the reply goes.
void endWait();
/// After a refused deed: tells the player, and asks for his wallet, his counts and whatever else the deed has
/// changed.
void recover(const char* textKey = "REQUEST_REFUSED");

/// For an answer that brings the player something. When it is withheld, only a new session can tell what.
bool hasResults(const char* handler, const Json::Value& reply, const char* otherwise = "No result.");
/// Null when all are good.
const Json::Value* firstRefused(const Json::Value& reply, const char* list = "result_list");
/// What its builder has kept here; null without.
const Json::Value& attachmentOf(const Json::Value& reply);

/// Hands each good result on, until one is refused or is answered with false. True when neither came about.
template <class Take>
bool confirmEach(const char* handler, const Json::Value& reply, const Failure& failure, Take take)
{
    traceReply(handler, reply);
    for (const Json::Value& result : json::list(reply, failure.list)) {
        if (!json::flag(result, "result"))
            return restartSession(handler, result, failure), false;
        if constexpr (std::is_void_v<decltype(take(result))>)
            take(result);
        else if (!take(result))
            return false;
    }
    return true;
}
bool confirm(const char* handler, const Json::Value& reply, const Failure& failure = {});

/// Hands each good result on. A refusal is logged as a fault; false when there was one.
template <class Take>
bool checkEach(const char* handler, const Json::Value& reply, const Failure& failure, Take take)
{
    traceReply(handler, reply);
    bool isGood = true;
    for (const Json::Value& result : json::list(reply, failure.list)) {
        if (json::flag(result, "result")) {
            take(result);
            continue;
        }
        logRefusal(handler, failure);
        isGood = false;
    }
    return isGood;
}
bool check(const char* handler, const Json::Value& reply, const Failure& failure = {});

/// The first refusal, if it has one of these codes. Any other starts the session anew.
const Json::Value* refusalOf(const char* handler, const Json::Value& reply, std::initializer_list<int> codes,
                             const Failure& failure = {});

/// For a question that the game cannot do without. True when the server has refused it and it was sent anew;
/// the third refusal in a row stands.
bool isAskedAgain(const Json::Value& reply, const char* list = "result_list");
