namespace Fenwaith.Content;

/// <summary>Builds cannons and rocket launchers.</summary>
public static class WeaponTemplates
{
    /// <summary>Cannons of vehicles from this tier on fire larger shells.</summary>
    private const int HeavyShellTier = 7;

    /// <summary>Metres per second.</summary>
    private const float ShellSpeed = 320, LaserSpeed = 560, RocketSpeed = 100;

    [Resource("WEAPONS/w0")]
    internal static Node? BuildCannon(string path)
    {
        if (Weapons.All.FirstOrDefault(weapon => !weapon.IsRocket && weapon.TemplatePath == path) is not { } parameters) return null;
        var armament = Armament.GetArmament(parameters.Vehicle);
        var sound = CreateShotSpeaker(ShotSounds.GetShotPath(armament.Cannon, parameters.Tier), pitchVariation: 0.06f);
        Barrel[] barrels = [.. Enumerable.Range(0, armament.BarrelCount).Select(i => CreateBarrel(i, armament.Cannon, parameters))];
        var weapon = barrels.Length > 1 ? new MultibarreledWeapon { Volley = { NextBarrels = barrels[1..] } } : new Weapon();
        weapon.FirstBarrel = barrels[0];
        weapon.Sounds.ShotSpeaker = sound;
        weapon.ReticleSettings = armament.GetReticleSettings();
        weapon.ShellType = GetShellType(armament.Cannon, isHeavy: parameters.Tier >= HeavyShellTier);
        weapon.ShellSpeed = armament.Cannon == CannonKind.Laser ? LaserSpeed : ShellSpeed;
        if (armament.Cannon == CannonKind.Rotary) MakeRotary(weapon);
        var cannonFitter = new CannonFitter { Armament = armament, IsElite = parameters.IsElite, Barrels = [.. barrels] };
        var cannonNode = new Node(parameters.Name) { sound, weapon, cannonFitter };
        foreach (var barrel in barrels) cannonNode.Add(barrel.Muzzle!);
        return cannonNode;
    }

    /// <summary>Creates a barrel with its muzzle, a flash, and a smaller flash for the sniper view.</summary>
    private static Barrel CreateBarrel(int barrelIndex, CannonKind kind, WeaponParameters parameters)
    {
        var shotSeconds = 60 / parameters.StartSettings.ShotsPerMinute;
        var flash = SwitchOff(CreateFlash(kind, size: 0.5f + parameters.Tier * 0.06f));
        var sniperFlash = SwitchOff(CreateFlash(kind, size: 0.25f));
        return new()
        {
            Muzzle = new Node($"Muzzle{barrelIndex}") { flash, sniperFlash },
            Flashes = [flash],
            SniperFlashes = [sniperFlash],
            DelaySeconds = barrelIndex * shotSeconds, // barrels fire in turn, so their number doesn't change the shots per minute
        };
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
        weapon.Burst.IsContinuous = true;
        weapon.Burst.MaxSeconds = 8;
        weapon.Burst.MinSeconds = 0;
        weapon.Reload.ReloadSeconds = 1.2f;
        weapon.Effects.HasRotatingBarrels = true;
        weapon.Effects.RotationStopSeconds = 1.2f;
    }

    internal static CannonShape GetCannonShape(WeaponParameters parameters, GunMount mount) =>
        CannonShape.GetShape(Armament.GetArmament(parameters.Vehicle), parameters.IsElite, mount);

    /// <summary>Builds the rocket launcher of a vehicle, whose boxes are part of the vehicle's model.</summary>
    internal static WeaponPoint BuildLauncher(Node vehicleModel, VehicleShape shape)
    {
        var rockets = shape.Armament.Launcher;
        ImmutableArray<Barrel> tubes = [.. Enumerable.Range(0, shape.TubePositions.Length).Select(CreateTube)];
        var sound = CreateShotSpeaker("SOUNDS/RocketStart", pitchVariation: 0.08f);
        var launcher = new RocketWeapon
        {
            WeaponType = WeaponType.rocket,
            ShellType = ShellType.rocket,
            ShellSpeed = RocketSpeed,
            Sounds = { ShotSpeaker = sound },
            Tubes = tubes,
            SalvoSize = rockets.SalvoSize,
            SecondsBetweenRockets = rockets.SecondsBetweenRockets,
            ReticleSettings = shape.Armament.GetReticleSettings(),
        };
        var node = new Node("Launcher") { sound, launcher };
        tubes[0].Muzzle!.Parent!.Add(node); // the launcher moves with its boxes
        return new() { IsPrimary = false, IsReplaceable = false, WeaponType = WeaponType.rocket, Joint = node, Weapon = launcher };

        // creates the tube from which a rocket of a full load starts; neighbouring rockets start from different boxes
        Barrel CreateTube(int rocketIndex)
        {
            var (box, tubeInBox) = (rocketIndex % rockets.BoxCount, rocketIndex / rockets.BoxCount);
            var tube = vehicleModel.Find($"Tube{box * rockets.TubesPerBox + tubeInBox}")!;
            var flash = SwitchOff(MuzzleFlashes.Create(size: 0.7f));
            tube.Add(flash);
            return new() { Muzzle = tube, Flashes = [flash] };
        }
    }

    private static Speaker CreateShotSpeaker(string soundPath, float pitchVariation) =>
        new() { Sound = Library.Find<Sound>(soundPath), Reach = 300, Volume = 0.6f, PitchVariation = pitchVariation };

    private static Node CreateFlash(CannonKind kind, float size) =>
        kind == CannonKind.Laser ? MuzzleFlashes.CreateLaser(size) : MuzzleFlashes.Create(size);

    private static Node SwitchOff(Node effect)
    {
        effect.IsOn = false;
        return effect;
    }
}
