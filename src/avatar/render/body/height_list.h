#pragma once

// How far above the head's bone the name tag must be to clear all that is worn.
class HeightList {
public:
    void Add(const std::string& objectName, float height);
    void Remove(const std::string& objectName) { m_heights.erase(objectName); }
    bool Has(const std::string& objectName) const { return m_heights.contains(objectName); }

    float OfItems() const;  // never below 0
    float WithRide() const { return std::max(OfItems(), ofRide); }
    float ForCamera() const { return std::max(OfItems(), forCamera); }

    float ofRide = 0;
    float forCamera = 0;  // what a ride or a rare item needs to be seen whole

private:
    std::map<std::string, float> m_heights;
};
