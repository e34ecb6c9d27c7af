namespace Fenwaith.Content;

/// <summary>Builds the rocket launchers of vehicles.</summary>
internal static class RocketLauncherTemplates
{
    private const float RocketSpeed = 100; // metres per second

    public static WeaponPoint BuildLauncher(Node vehicleModel, VehicleShape shape)
    {
        var rockets = shape.Armament.Launcher;
        ImmutableArray<Barrel> tubes = [.. Enumerable.Range(0, shape.TubePositions.Length).Select(CreateTube)];
        var sound = ShotSounds.CreateSpeaker("SOUNDS/RocketStart", pitchVariation: 0.08f);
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
            var (boxIndex, indexInBox) = (rocketIndex % rockets.BoxCount, rocketIndex / rockets.BoxCount);
            var tubeNumber = boxIndex * rockets.TubesPerBox + indexInBox; // the model numbers its tubes box by box
            var tube = vehicleModel.Find($"Tube{tubeNumber}")!;
            var flash = MuzzleFlashes.CreateForCannon(CannonKind.Gun, size: 0.7f);
            tube.Add(flash);
            return new() { Muzzle = tube, Flashes = [flash] };
        }
    }
}
