namespace Fenwaith.Content;

/// <summary>Builds cannons and rocket launchers.</summary>
public static class WeaponTemplates
{
    [Resource("WEAPONS/w0")]
    internal static Node? Cannon(string path)
    {
        if (Weapons.All.FirstOrDefault(weapon => !weapon.IsRocket && weapon.TemplatePath == path) is not { } model) return null;
        var arms = Armament.Of(model.Vehicle);
        var shotSeconds = 60 / model.StartSettings.ShotsPerMinute;
        var sound = new Speaker
        {
            Sound = Library.Find<Sound>(BattleSounds.GetShotPath(arms.Cannon, model.Tier)),
            Reach = 300,
            Volume = 0.6f,
            PitchVariation = 0.06f,
        };
        Node[] muzzles = [.. Enumerable.Range(0, arms.Barrels).Select(i => Muzzle(i, arms.Cannon, model.Tier))];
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
        weapon.stretchingReticleSettings = arms.GetReticleSettings();
        weapon.shellType = GetShellType(arms.Cannon, isHeavy: model.Tier >= 7);
        weapon.shellSpeed = arms.Cannon == CannonKind.Laser ? 560 : 320;
        if (arms.Cannon == CannonKind.Rotary)
        {
            weapon.IsBurstFire = true;
            weapon.BurstFireDuration = 8;
            weapon.MinimumBurstFireDuration = 0;
            weapon.shellReloadTime = 1.2f;
            weapon.isRotating = true;
            weapon.rotationStopDelay = 1.2f;
        }
        var look = new CannonFitter { Armament = arms, IsElite = model.IsAceTank, Barrels = [.. barrels] };
        var cannon = new Node(model.Name) { sound, weapon, look };
        foreach (var muzzle in muzzles) cannon.Add(muzzle);
        return cannon;
    }

    private static ShellType GetShellType(CannonKind cannon, bool isHeavy) => (cannon, isHeavy) switch
    {
        (CannonKind.Laser, true) => ShellType.RedMediumLaser,
        (CannonKind.Laser, false) => ShellType.RedLaser,
        (_, true) => ShellType.RedMediumProjectile,
        _ => ShellType.RedProjectile,
    };

    /// <summary>Returns the model of a cannon for a certain mount.</summary>
    internal static CannonShape GetCannonShape(WeaponParameters model, GunMount mount) =>
        CannonShape.Of(Armament.Of(model.Vehicle), model.IsAceTank, mount);

    /// <summary>
    /// Builds the rocket launcher of a vehicle. Its boxes are part of the vehicle's model, and fire their rockets in turn.
    /// </summary>
    internal static WeaponPoint Launcher(Node vehicleModel, VehicleShape shape)
    {
        var arms = shape.Armament;
        var tubesInBox = arms.Columns * arms.Rows;
        Node[] tubes = [.. Enumerable.Range(0, shape.Tubes.Length)
            .Select(i => Tube(i % arms.Boxes * tubesInBox + i / arms.Boxes))];
        foreach (var tube in tubes) tube.Add(Effect(Effects.MuzzleFlash(0.7f)));
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketStart"), Reach = 300, Volume = 0.6f, PitchVariation = 0.08f };
        var launcher = new RocketWeapon
        {
            weaponType = WeaponType.rocket,
            shellType = ShellType.rocket,
            shellSpeed = 100,
            GunshotSound = sound,
            shellLaunchers = [.. tubes.Select(static tube => new Barrel { shellLauncher = tube, EffectProperties = [tube.Child(0)] })],
            numberRocketShell = arms.Salvo,
            timeBetweenRocketShell = arms.SecondsBetweenRockets,
            stretchingReticleSettings = arms.GetReticleSettings(),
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

        Node Tube(int number) => vehicleModel.Find($"Tube{number}")!;
    }

    /// <summary>Builds the muzzle of a barrel with its flash, and a smaller flash for the sniper view.</summary>
    private static Node Muzzle(int number, CannonKind cannon, int tier) => new($"Muzzle{number}")
    {
        Effect(Flash(cannon, 0.5f + tier * 0.06f)),
        Effect(Flash(cannon, 0.25f)),
    };

    private static Node Flash(CannonKind cannon, float size) =>
        cannon == CannonKind.Laser ? Effects.LaserFlash(size) : Effects.MuzzleFlash(size);

    private static Node Effect(Node effect)
    {
        effect.IsOn = false;
        return effect;
    }

    /// <summary>Creates a cannon's model once it is placed on a vehicle, in the size that fits the vehicle's mount.</summary>
    private sealed class CannonFitter : Component
    {
        private const float PostHeight = 1.15f;

        private static readonly Lazy<Mesh> _post = new(static () =>
        {
            var post = new MeshBuilder().Use(Paints.Gunmetal);
            post.Lathe(default, Vector3.UnitY, 10,
                new Vector2(0, 0.62f), new(0.08f, 0.6f), new(0.2f, 0.24f),
                new(PostHeight - 0.2f, 0.17f), new(PostHeight - 0.1f, 0.3f), new(PostHeight, 0.3f));
            return post.ToMesh();
        });

        public required Armament Armament { get; init; }
        public required bool IsElite { get; init; }
        public required ImmutableArray<Barrel> Barrels { get; init; }

        public override void Created()
        {
            var joint = Node.GetAbove<GunMount.Joint>();
            var shape = CannonShape.Of(Armament, IsElite, joint?.Mount ?? new(Length: 2, Calibre: 0.1f));
            if (joint is { HasPost: true }) PutOnPost(joint.Mount);
            Node.Add(shape.Build(out var motions));
            for (var i = 0; i < Barrels.Length; i++)
            {
                Barrels[i].shellLauncher!.LocalPosition = shape.Muzzle(i);
                Barrels[i].gunRecoilAnim = motions[i];
            }
        }

        /// <summary>Places a cannon without a vehicle on a post, so that it looks balanced.</summary>
        private void PutOnPost(GunMount mount)
        {
            Node.LocalPosition = new(0, PostHeight, -mount.Length * 0.45f);
            var look = new Model
            {
                Mesh = _post.Value,
                CastsShadow = true,
                Materials = { new Material(MaterialKind.Solid, Color.White) },
            };
            Node.Add(new Node("Post", at: new(0, -PostHeight, mount.Length * 0.2f)) { look });
        }
    }
}
