// Turns the "sequences" of a UI file into what players run.
#pragma once

#include "engine/SequenceData.h"

namespace engine::ui {

/// Told of each fault with the value that has it.
using FaultLog = std::function<void(const Json::Value& where, const std::string& fault)>;

/// The names are those of the part's nodes, in the order in which its players get them.
std::shared_ptr<const SequenceData> readSequences(const Json::Value& json,
                                                  const std::vector<std::string>& names,
                                                  const Palette& palette, const FaultLog& log);

} // namespace engine::ui
