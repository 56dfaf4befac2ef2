// The publisher's analytics, as the activity passes it on: every event becomes a line of the journal at once.
#pragma once

#include "host/jni/JavaMachine.h"

#include <vector>

namespace host {

/// Methods of the activity.
std::vector<JavaMachine::Method> analytics();

} // namespace host
