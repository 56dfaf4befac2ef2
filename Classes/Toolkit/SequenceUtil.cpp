/*
 * Finds sequences by name with a linear search; the test for existence and the duration both rest
 * on the index from getSequenceId(). Effects are read from their UI file without an owner.
 */
#include "Toolkit/SequenceUtil.h"

#include "Toolkit/readUI.h"

#include <algorithm>

int SequenceUtil::getSequenceId(const std::vector<SequenceInfo>& sequences, const std::string& name)
{
    const auto found = std::find_if(sequences.begin(), sequences.end(),
                                    [&](const SequenceInfo& sequence) { return sequence.name == name; });
    // The distance from the beginning is the index, so the third entry gives 2. Of several with
    // the same name the first one counts.
    return found == sequences.end() ? -1 : static_cast<int>(found - sequences.begin());
}

bool SequenceUtil::existSequence(const std::vector<SequenceInfo>& sequences, const std::string& name)
{
    return getSequenceId(sequences, name) >= 0;
}

float SequenceUtil::getSequenceDuration(const std::vector<SequenceInfo>& sequences, const std::string& name)
{
    const int id = getSequenceId(sequences, name);
    return id < 0 ? 0 : sequences[static_cast<std::size_t>(id)].length;
}

Ref<Node> EffectFileChange::setEffectChild(const std::string& file)
{
    return readUI(file, nullptr);
}
