#pragma once

#include <iostream>
#include <string>

#include "Classes/core/CSingleton.h"

// Prints how much memory something took. This platform gives no reading: all differences are 0.
class CMemoryCheck : public CSingleton<CMemoryCheck> {
public:
    int GetMemory() const { return 0; }  // kilobytes
    void log() { memory_ = GetMemory(); }
    int getDiff(bool reset) {
        int difference = GetMemory() - memory_;
        if (reset) log();
        return difference;
    }
    void coutDiff(const std::string& label) {
        std::cout << label << ": " << getDiff(true) / 1024.0 << "m" << std::endl;
    }

private:
    int memory_ = 0;
};
