#pragma once

class CPXml {
public:
    static CPXml* getInstance();
    static void destoryInstance();
    int getImacyLevel() const;
};
