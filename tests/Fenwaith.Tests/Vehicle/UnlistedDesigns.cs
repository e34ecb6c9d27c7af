using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Vehicle designs that aren't in the catalogue, so that tests cover every possible combination.</summary>
internal static class UnlistedDesigns
{
    /// <summary>A design with the weapons of a real vehicle of that tier, and of the same nation if possible.</summary>
    public static VehicleDesign Of(VehicleKind kind, int nation, int tier, bool isElite = false)
    {
        var ofTier = Tanks.All.Where(tank => tank.Tier == tier && tank.Garage != null);
        var armed = ofTier.OrderBy(tank => (int)tank.Nation != nation).First();
        var id = 10000 + nation * 100 + tier % 10;
        var vehicle = new Tank(id, "", "", kind,
            hp: default, speed: default, reverse: default, turret: default, view: default, zoom: default, flammability: default);
        return new(kind, Armament.Of(armed) with { Vehicle = vehicle }, isElite);
    }
}
