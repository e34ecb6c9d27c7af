namespace Fenwaith.Content;

/// <summary>The projectiles of all weapons. They are pooled, so they start switched off.</summary>
public static class ShellTemplates
{
    private static readonly Lazy<Mesh> _rocketMesh = new(static () => RocketVisuals.BuildMesh(0xE9E4DA, 0xD9603B));

    [Resource("UNITS/Shells/GunShell")]
    internal static Node BuildGunShell() => BuildShell("GunShell", size: 1, ProjectileVisuals.CreateTracer(0xFFC070));

    [Resource("UNITS/Shells/GunShellMED")]
    internal static Node BuildMediumGunShell() => BuildShell("GunShellMED", size: 1.5f, ProjectileVisuals.CreateTracer(0xFFB060));

    [Resource("UNITS/Shells/LaserShell")]
    internal static Node BuildLaserShell() => BuildLaser("LaserShell", size: 1);

    [Resource("UNITS/Shells/LaserShellMED")]
    internal static Node BuildMediumLaserShell() => BuildLaser("LaserShellMED", size: 1.5f);

    [Resource("UNITS/Shells/RocketShell")]
    internal static Node BuildRocket()
    {
        var flare = RocketVisuals.CreateFlare(0xFFD070);
        var trail = RocketVisuals.CreateTrail(0xE8E2DA);
        var glowNode = new Node("Glow") { ProjectileVisuals.CreateHalo(size: 0.9f, 0xFF9A3C) };
        var rocketNode = new Node("Rocket", scale: new(1.3f))
        {
            new Model { Mesh = _rocketMesh.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
            new Node("Flare", position: new(0, 0, -0.55f), rotation: new(0, 180, 0)) { flare, glowNode }, // points backwards
        };
        return new("RocketShell", isOn: false)
        {
            rocketNode, new Node("Smoke", position: new(0, 0, -0.9f)) { trail },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketFlight"), Loops = true, Reach = 160, Volume = 0.5f },
            new RocketShell
            {
                Visual = new() { Node = rocketNode, GlowNode = glowNode },
                Smoke = trail,
                Flames = [flare],
                Routes = [new()],
                Length = 1.5f,
                MaxFlightSeconds = 12,
                TrailSeconds = 2,
                ClimbTurnSpeed = 90,
            },
        };
    }

    private static Node BuildLaser(string name, float size)
    {
        var friendBeam = ProjectileVisuals.CreateBeam(VehiclePaints.FriendColor);
        var enemyBeam = ProjectileVisuals.CreateBeam(VehiclePaints.EnemyColor);
        return BuildShell(name, size, friendBeam, enemyBeam);
    }

    /// <param name="enemyModel">The shell's look when an enemy fires it, if that is different.</param>
    private static Node BuildShell(string name, float size, Node model, Node? enemyModel = null)
    {
        var shellVisual = new ShellVisual
        {
            Node = BuildHiddenModel(model, size),
            EnemyNode = enemyModel == null ? null : BuildHiddenModel(enemyModel, size),
            TrailLength = ProjectileVisuals.TrailLength * size,
        };
        var shell = new Shell { Visual = shellVisual, Length = 2, TrailSeconds = 0.05f };
        var node = new Node(name, isOn: false) { shell, shellVisual.Node };
        if (shellVisual.EnemyNode != null) node.Add(shellVisual.EnemyNode);
        return node;
    }

    /// <summary>Scales a shell's model, and hides it until the shell is fired.</summary>
    private static Node BuildHiddenModel(Node model, float size)
    {
        model.LocalScale = new(size);
        return new("Seen", isOn: false) { model };
    }
}
