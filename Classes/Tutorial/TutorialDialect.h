// The scripts of farm, fishing and house have one shape, but differ in a few keys and rules. As it stands,
// this is the farm's.
#pragma once

struct TutorialDialect
{
    const char* fileKey = "uxf_name"; ///< of a popup or a cutscene
    const char* childrenKey = "uxfs";
    const char* sequencesKey = "uxf_sequences";
    const char* residentKey = "resident_id";
    /// Else the step of the last "1" of a saved state is waited for again.
    bool isLastSavedStepDone = false;
    /// Else a popup keeps the z of its file.
    bool liftsPopups = true;
};
