// What handlers of replies have in common.
#pragma once

#include "Comm/Comm.h"

#include <string>

/// Each handler first writes down what it got, under its own name.
void traceReply(const char* handler, const Json::Value& reply);

/// For what the server has refused and the game takes for done. Both texts are only logged.
void restartSession(const std::string& text, const std::string& serverText);

/// Whether all entries of the result list are good. At the first that is not, the session starts anew.
bool isAccepted(const char* handler, const Json::Value& reply);
/// For what the game reads only once on a farm, and would lack until the next. True when the server has
/// refused it and the request has been sent anew; the third refusal in a row stands.
bool isAskedAgain(const char* handler, const Json::Value& reply, bool (Comm::*request)());
