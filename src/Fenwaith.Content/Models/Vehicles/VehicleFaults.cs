namespace Fenwaith.Content;

/// <summary>Checks when a debug build starts that each vehicle has everything that it needs besides its row in the catalogue.</summary>
internal static class VehicleFaults
{
    [FindsFaults]
    internal static IEnumerable<string> Find()
    {
        foreach (var tank in Tanks.ForPlayers)
        {
            var name = $"{tank.Name} ({tank.GetTankID()})";
            var weapons = Weapons.All.Where(weapon => weapon.Vehicle == tank).ToArray();
            if (Tanks.All.Any(other => other != tank && other.GetTankID() == tank.GetTankID()))
                yield return $"{name} shares its id: give the newer vehicle another one.";
            if (weapons.All(static weapon => weapon.IsRocket))
                yield return $"{name} has no cannon: add a row for it to {nameof(Weapons)}.";
            if (!weapons.Any(static weapon => weapon.IsRocket))
                yield return $"{name} has no rockets: add a row for it to {nameof(Weapons)}.";
            if (weapons.Length > 2)
                yield return $"{name} has {weapons.Length} rows in {nameof(Weapons)}: one is for its cannon, and one for its rockets.";
            if (Armament.Find(tank) == null)
                yield return $"Nobody knows how the weapons of {name} are built: add a row for it to {nameof(Armament)}.";
            if (tank.Garage is not { } garage || !GarageScreen.Garages.Contains(garage))
                yield return $"{name} stands in no garage: the third digit of its id has to be a nation's.";
            if (tank.IsAceTank && !Products.All.Any(product => product.Goods.Vehicle == tank))
                yield return $"Nobody can buy {name}: elite vehicles need a row in {nameof(Products)}.";
        }
    }
}
