// What a test would have played aloud: the sound library can write it down. It decides so once in a process,
// so such a test plays in one of its own.
#pragma once

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

class HeardSound
{
public:
    static constexpr int kRate = 44'100;

    explicit HeardSound(const std::string& folder)
        : m_file(folder + "heard.wav"), m_settings(folder + "heard.conf")
    {
    }

    /// In the process that plays, before its first sound.
    void record() const
    {
        std::ofstream(m_settings) << "drivers = wave\nfrequency = " << kRate << "\n[wave]\nfile = " << m_file
                                  << "\n";
        unsetenv("ALSOFT_DRIVERS");
        setenv("ALSOFT_CONF", m_settings.c_str(), 1);
    }

    /// The left ear, from the first sound to the last.
    std::vector<float> read() const
    {
        SF_INFO info{};
        SNDFILE* file = sf_open(m_file.c_str(), SFM_READ, &info);
        if (!file)
            return {};
        std::vector<float> all(static_cast<std::size_t>(info.frames * info.channels));
        sf_readf_float(file, all.data(), info.frames);
        sf_close(file);
        std::vector<float> left;
        for (std::size_t i = 0; i < all.size(); i += static_cast<std::size_t>(info.channels))
            left.push_back(all[i]);
        left.erase(std::find_if(left.rbegin(), left.rend(), isLoud).base(), left.end());
        left.erase(left.begin(), std::find_if(left.begin(), left.end(), isLoud));
        return left;
    }

    /// In samples.
    static int longestSilence(const std::vector<float>& sound)
    {
        int longest = 0;
        int present = 0;
        for (const float sample : sound) {
            present = isLoud(sample) ? 0 : present + 1;
            longest = std::max(longest, present);
        }
        return longest;
    }

private:
    static bool isLoud(float sample) { return std::abs(sample) > 0.01f; }

    std::string m_file;
    std::string m_settings;
};
