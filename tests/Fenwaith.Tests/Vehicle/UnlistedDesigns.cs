using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Vehicle designs that aren't in the catalogue, so that tests cover every possible combination.</summary>
internal static class UnlistedDesigns
{
    /// <summary>A design with the weapons of a real vehicle of that tier, and of the same nation if possible.</summary>
    public static VehicleDesign CreateDesign(VehicleKind kind, int nation, int tier, bool isElite = false)
    {
        var tanksOfTier = Tanks.All.Where(tank => tank.Tier == tier && tank.Garage != null);
        var armedTank = tanksOfTier.OrderBy(tank => (int)tank.Nation != nation).First();
        var id = 10000 + nation * 100 + tier % 10;
        var unlistedTank = new Tank(id, "", "", kind,
            hitPoints: default, speed: default, reverseSpeed: default, turretTurnSeconds: default, viewRange: default,
            zoom: default, fireChance: default);
        return new(kind, Armament.GetArmament(armedTank) with { Vehicle = unlistedTank }, isElite);
    }
}
