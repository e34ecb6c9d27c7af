namespace Fenwaith.Content;

/// <summary>Builds the cannons of the catalogue, which any vehicle can carry.</summary>
internal static class CannonTemplates
{
    private const int HeavyShellTier = 7;
    private const float ShellSpeed = 320, LaserSpeed = 560; // metres per second

    /// <param name="path">Path of a cannon. The attribute only says how these paths begin.</param>
    [Resource("WEAPONS/w0")]
    internal static Node? BuildCannon(string path)
    {
        if (Weapons.All.FirstOrDefault(row => !row.IsRocket && row.TemplatePath == path) is not { } cannon) return null;
        var armament = Armament.GetArmament(cannon.Vehicle);
        Barrel[] barrels = [.. Enumerable.Range(0, armament.BarrelCount).Select(i => CreateBarrel(i, armament.Cannon, cannon))];
        var weapon = CreateWeapon(barrels);
        weapon.Sounds.ShotSpeaker =
            ShotSounds.CreateSpeaker(ShotSounds.GetShotPath(armament.Cannon, cannon.Tier), pitchVariation: 0.06f);
        weapon.ReticleSettings = armament.GetReticleSettings();
        weapon.ShellType = GetShellType(armament.Cannon, isHeavy: cannon.Tier >= HeavyShellTier);
        weapon.ShellSpeed = armament.Cannon == CannonKind.Laser ? LaserSpeed : ShellSpeed;
        if (armament.Cannon == CannonKind.Rotary) MakeRotary(weapon);
        var cannonFitter = new CannonFitter { Armament = armament, IsElite = cannon.IsElite, Barrels = [.. barrels] };
        var cannonNode = new Node(cannon.Name) { weapon.Sounds.ShotSpeaker, weapon, cannonFitter };
        foreach (var barrel in barrels) cannonNode.Add(barrel.Muzzle!);
        return cannonNode;
    }

    private static Barrel CreateBarrel(int barrelIndex, CannonKind kind, WeaponParameters cannon)
    {
        var shotSeconds = 60 / cannon.StartSettings.ShotsPerMinute;
        var flash = MuzzleFlashes.CreateForCannon(kind, size: 0.5f + cannon.Tier * 0.06f);
        var sniperFlash = MuzzleFlashes.CreateForCannon(kind, size: 0.25f);
        return new()
        {
            Muzzle = new Node($"Muzzle{barrelIndex}") { flash, sniperFlash },
            Flashes = [flash],
            SniperFlashes = [sniperFlash],
            // The barrels fire in turn, each once in a volley, so their number doesn't change the shots per minute.
            DelaySeconds = barrelIndex * shotSeconds,
        };
    }

    private static Weapon CreateWeapon(Barrel[] barrels)
    {
        var weapon = barrels.Length > 1 ? new MultibarreledWeapon { Volley = { NextBarrels = barrels[1..] } } : new Weapon();
        weapon.FirstBarrel = barrels[0];
        return weapon;
    }

    private static ShellType GetShellType(CannonKind kind, bool isHeavy) => (kind, isHeavy) switch
    {
        (CannonKind.Laser, true) => ShellType.RedMediumLaser,
        (CannonKind.Laser, false) => ShellType.RedLaser,
        (_, true) => ShellType.RedMediumProjectile,
        _ => ShellType.RedProjectile,
    };

    /// <summary>Lets a cannon fire without a pause until it has to cool down.</summary>
    private static void MakeRotary(Weapon weapon)
    {
        const float coolingSeconds = 1.2f;
        weapon.Burst.IsContinuous = true;
        weapon.Burst.MaxSeconds = 8;
        weapon.Burst.MinSeconds = 0;
        weapon.Reload.ReloadSeconds = coolingSeconds;
        weapon.Effects.HasRotatingBarrels = true;
        weapon.Effects.RotationStopSeconds = coolingSeconds;
    }
}
