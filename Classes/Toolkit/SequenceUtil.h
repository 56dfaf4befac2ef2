// Looks up the sequences of nodes read from UI files.
#pragma once

#include "Engine.h"
#include "engine/Player.h"

#include <string>
#include <vector>

class SequenceUtil
{
public:
    static bool existSequence(const std::vector<SequenceInfo>& sequences, const std::string& name);
    /// Seconds; 0 for an unknown name.
    static float getSequenceDuration(const std::vector<SequenceInfo>& sequences, const std::string& name);
    /// Its place in the list; −1 for an unknown name.
    static int getSequenceId(const std::vector<SequenceInfo>& sequences, const std::string& name);
};

class EffectFileChange
{
public:
    /// The root of a UI file of standard nodes, not attached. Null and a line in the log when it cannot be
    /// read.
    static Ref<Node> setEffectChild(const std::string& file);
};
