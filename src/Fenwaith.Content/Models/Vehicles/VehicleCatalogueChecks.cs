namespace Fenwaith.Content;

/// <summary>Checks when a debug build starts that each vehicle in the catalogue has all the other data that it needs.</summary>
internal static class VehicleCatalogueChecks
{
    [ContentCheck]
    internal static IEnumerable<string> FindMissingData()
    {
        foreach (var tank in Tanks.PlayableTanks)
        {
            var name = $"{tank.Name} ({tank.Id})";
            var weapons = Weapons.All.Where(weapon => weapon.Vehicle == tank).ToArray();
            if (Tanks.All.Any(other => other != tank && other.Id == tank.Id))
                yield return $"{name} has the same id as another vehicle: change the id of the newer one.";
            if (weapons.All(static weapon => weapon.IsRocket))
                yield return $"{name} has no cannon: add a row for it to {nameof(Weapons)}.";
            if (!weapons.Any(static weapon => weapon.IsRocket))
                yield return $"{name} has no rockets: add a row for it to {nameof(Weapons)}.";
            if (weapons.Length > 2)
                yield return $"{name} has {weapons.Length} rows in {nameof(Weapons)}: one is for its cannon, and one for its rockets.";
            if (Armament.FindArmament(tank) == null)
                yield return $"The weapons of {name} have no model: add a row for it to {nameof(Armament)}.";
            if (tank.Garage is not { } garage || !GarageScreen.Garages.Contains(garage))
                yield return $"{name} isn't in any garage: the third digit of its id has to stand for a nation.";
            if (tank.IsElite && !Products.All.Any(product => product.Goods.Vehicle == tank))
                yield return $"{name} can't be bought: elite vehicles need a row in {nameof(Products)}.";
        }
    }
}
