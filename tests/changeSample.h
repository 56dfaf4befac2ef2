// For a test whose server sells, pays or asks for something else than the sample data say.
#pragma once

#include "host/Phone.h"
#include "tests/Folders.h"
#include "tests/SampleData.h"
#include "tests/TestFolder.h"

#include <functional>
#include <utility>

/// The phone's server starts anew, on a copy of the samples in which this file is changed.
inline void changeSample(host::Phone& phone, const TestFolder& folder, const std::string& file,
                         const std::function<void(Json::Value& sample)>& change)
{
    if (const std::string copy = folder.path + "data/"; std::exchange(phone.samples.data, copy) != copy)
        std::filesystem::copy(resourcesFolder() + "/sample", copy, std::filesystem::copy_options::recursive);
    Json::Value sample = sampleFile(file);
    change(sample);
    folder.put("data/" + file, json::compact(sample));
    phone.stopServer();
    phone.startServer();
}
