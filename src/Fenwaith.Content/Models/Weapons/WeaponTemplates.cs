namespace Fenwaith.Content;

/// <summary>Builds cannons and rocket launchers.</summary>
public static class WeaponTemplates
{
    [Resource("WEAPONS/w0")]
    internal static Node? BuildCannon(string path)
    {
        if (Weapons.All.FirstOrDefault(weapon => !weapon.IsRocket && weapon.TemplatePath == path) is not { } parameters) return null;
        var armament = Armament.GetArmament(parameters.Vehicle);
        var shotSeconds = 60 / parameters.StartSettings.ShotsPerMinute;
        var sound = new Speaker
        {
            Sound = Library.Find<Sound>(ShotSounds.GetShotPath(armament.Cannon, parameters.Tier)),
            Reach = 300,
            Volume = 0.6f,
            PitchVariation = 0.06f,
        };
        Node[] muzzles = [.. Enumerable.Range(0, armament.BarrelCount).Select(i => BuildMuzzle(i, armament.Cannon, parameters.Tier))];
        // Barrels fire in turn, so the number of barrels doesn't change the weapon's shots per minute.
        Barrel[] barrels = [.. muzzles.Select((muzzle, i) => new Barrel
        {
            shellLauncher = muzzle,
            EffectProperties = [muzzle.Child(0)],
            SniperEffectProperties = [muzzle.Child(1)],
            timeDelay = i * shotSeconds,
        })];
        var weapon = barrels.Length > 1 ? new MultibarreledWeapon { nextBarrels = barrels[1..] } : new Weapon();
        weapon.barrel = barrels[0];
        weapon.GunshotSound = sound;
        weapon.stretchingReticleSettings = armament.GetReticleSettings();
        weapon.shellType = GetShellType(armament.Cannon, isHeavy: parameters.Tier >= 7);
        weapon.shellSpeed = armament.Cannon == CannonKind.Laser ? 560 : 320;
        if (armament.Cannon == CannonKind.Rotary)
        {
            weapon.IsBurstFire = true;
            weapon.BurstFireDuration = 8;
            weapon.MinimumBurstFireDuration = 0;
            weapon.shellReloadTime = 1.2f;
            weapon.isRotating = true;
            weapon.rotationStopDelay = 1.2f;
        }
        var cannonFitter = new CannonFitter { Armament = armament, IsElite = parameters.IsAceTank, Barrels = [.. barrels] };
        var cannonNode = new Node(parameters.Name) { sound, weapon, cannonFitter };
        foreach (var muzzle in muzzles) cannonNode.Add(muzzle);
        return cannonNode;
    }

    private static ShellType GetShellType(CannonKind kind, bool isHeavy) => (kind, isHeavy) switch
    {
        (CannonKind.Laser, true) => ShellType.RedMediumLaser,
        (CannonKind.Laser, false) => ShellType.RedLaser,
        (_, true) => ShellType.RedMediumProjectile,
        _ => ShellType.RedProjectile,
    };

    /// <summary>Returns the model of a cannon for a certain mount.</summary>
    internal static CannonShape GetCannonShape(WeaponParameters parameters, GunMount mount) =>
        CannonShape.GetShape(Armament.GetArmament(parameters.Vehicle), parameters.IsAceTank, mount);

    /// <summary>
    /// Builds the rocket launcher of a vehicle. Its boxes are part of the vehicle's model, and fire their rockets in turn.
    /// </summary>
    internal static WeaponPoint BuildLauncher(Node vehicleModel, VehicleShape shape)
    {
        var armament = shape.Armament;
        Node[] tubes = [.. Enumerable.Range(0, shape.TubePositions.Length)
            .Select(i => FindTube(i % armament.BoxCount * armament.TubesPerBox + i / armament.BoxCount))];
        foreach (var tube in tubes) tube.Add(SwitchOff(Effects.CreateMuzzleFlash(0.7f)));
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketStart"), Reach = 300, Volume = 0.6f, PitchVariation = 0.08f };
        var launcher = new RocketWeapon
        {
            weaponType = WeaponType.rocket,
            shellType = ShellType.rocket,
            shellSpeed = 100,
            GunshotSound = sound,
            shellLaunchers = [.. tubes.Select(static tube => new Barrel { shellLauncher = tube, EffectProperties = [tube.Child(0)] })],
            numberRocketShell = armament.SalvoSize,
            timeBetweenRocketShell = armament.SecondsBetweenRockets,
            stretchingReticleSettings = armament.GetReticleSettings(),
        };
        var node = new Node("Launcher") { sound, launcher };
        tubes[0].Parent!.Add(node);
        return new()
        {
            IsPrimary = false,
            IsReplaceable = false,
            weaponType = WeaponType.rocket,
            jointPoint = node,
            weapon = launcher,
        };

        Node FindTube(int tubeIndex) => vehicleModel.Find($"Tube{tubeIndex}")!;
    }

    /// <summary>Builds the muzzle of a barrel with its flash, and a smaller flash for the sniper view.</summary>
    private static Node BuildMuzzle(int muzzleIndex, CannonKind kind, int tier) => new($"Muzzle{muzzleIndex}")
    {
        SwitchOff(CreateFlash(kind, 0.5f + tier * 0.06f)),
        SwitchOff(CreateFlash(kind, 0.25f)),
    };

    private static Node CreateFlash(CannonKind kind, float size) =>
        kind == CannonKind.Laser ? Effects.CreateLaserFlash(size) : Effects.CreateMuzzleFlash(size);

    private static Node SwitchOff(Node effect)
    {
        effect.IsOn = false;
        return effect;
    }

    /// <summary>Creates a cannon's model once it is placed on a vehicle, in the size that fits the vehicle's mount.</summary>
    private sealed class CannonFitter : Component
    {
        private const float PostHeight = 1.15f;

        private static readonly Lazy<Mesh> _postMesh = new(static () =>
        {
            var mesh = new MeshBuilder().UsePaint(VehiclePaints.Gunmetal);
            mesh.AddLathe(default, Vector3.UnitY, 10,
                new Vector2(0, 0.62f), new(0.08f, 0.6f), new(0.2f, 0.24f),
                new(PostHeight - 0.2f, 0.17f), new(PostHeight - 0.1f, 0.3f), new(PostHeight, 0.3f));
            return mesh.ToMesh();
        });

        public required Armament Armament { get; init; }
        public required bool IsElite { get; init; }
        public required ImmutableArray<Barrel> Barrels { get; init; }

        public override void OnCreated()
        {
            var mountNode = Node.GetAbove<GunMount.MountNode>();
            var shape = CannonShape.GetShape(Armament, IsElite, mountNode?.Mount ?? new(Length: 2, Calibre: 0.1f));
            if (mountNode is { HasPost: true }) PlaceOnPost(mountNode.Mount);
            Node.Add(shape.BuildModel(out var fireAnimators));
            for (var i = 0; i < Barrels.Length; i++)
            {
                Barrels[i].shellLauncher!.LocalPosition = shape.GetMuzzlePosition(i);
                Barrels[i].gunRecoilAnim = fireAnimators[i];
            }
        }

        /// <summary>Places a cannon without a vehicle on a post, so that it looks balanced.</summary>
        private void PlaceOnPost(GunMount mount)
        {
            Node.LocalPosition = new(0, PostHeight, -mount.Length * 0.45f);
            var postModel = new Model
            {
                Mesh = _postMesh.Value,
                CastsShadow = true,
                Materials = { new Material(MaterialKind.Solid, Color.White) },
            };
            Node.Add(new Node("Post", position: new(0, -PostHeight, mount.Length * 0.2f)) { postModel });
        }
    }
}
