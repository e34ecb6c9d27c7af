namespace Fenwaith.Content;

/// <summary>The projectiles of all weapons. They are pooled, so they start switched off.</summary>
public static class ShellTemplates
{
    [Resource("UNITS/Shells/GunShell")]
    internal static Node GunShell() => Shell("GunShell", 1, Effects.Tracer(0xFFC070));

    [Resource("UNITS/Shells/GunShellMED")]
    internal static Node GunShellMedium() => Shell("GunShellMED", 1.5f, Effects.Tracer(0xFFB060));

    [Resource("UNITS/Shells/LaserShell")]
    internal static Node LaserShell() =>
        Shell("LaserShell", 1, Effects.Beam(Paints.Friend), Effects.Beam(Paints.Enemy));

    [Resource("UNITS/Shells/LaserShellMED")]
    internal static Node LaserShellMedium() =>
        Shell("LaserShellMED", 1.5f, Effects.Beam(Paints.Friend), Effects.Beam(Paints.Enemy));

    [Resource("UNITS/Shells/RocketShell")]
    internal static Node Rocket()
    {
        var (flare, trail) = (Effects.RocketFlare(0xFFD070), Effects.RocketTrail(0xE8E2DA));
        var glow = new Node("Glow") { Effects.Halo(0.9f, 0xFF9A3C) };
        var seen = new Node("Rocket", scale: new(1.3f))
        {
            new Model { Mesh = _rocket.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
            new Node("Flare", at: new(0, 0, -0.55f), turn: new(0, 180, 0)) { flare, glow },
        };
        return new("RocketShell", on: false)
        {
            seen, new Node("Smoke", at: new(0, 0, -0.9f)) { trail },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketFlight"), Loops = true, Reach = 160, Volume = 0.5f },
            new RocketShell
            {
                Visual = seen,
                Glow = glow,
                rocketSmoke = trail,
                rocketFlares = [flare],
                routes = [new()],
                MeshLength = 1.5f,
                TimeToDestroyLostProjectile = 12,
                timeToDestroyTrail = 2,
                angleOfRotation = 90,
            },
        };
    }

    private static readonly Lazy<Mesh> _rocket = new(static () => Effects.Rocket(0xE9E4DA, 0xD9603B));

    /// <param name="ofEnemy">The shell's look when an enemy fires it, if that is different.</param>
    private static Node Shell(string name, float size, Node look, Node? ofEnemy = null)
    {
        var shell = new Shell
        {
            Visual = Sized(look),
            EnemyVisual = ofEnemy == null ? null : Sized(ofEnemy),
            MeshLength = 2,
            TrailLength = Effects.TrailLength * size,
            timeToDestroyTrail = 0.05f,
        };
        var node = new Node(name, on: false) { shell, shell.Visual };
        if (shell.EnemyVisual != null) node.Add(shell.EnemyVisual);
        return node;

        Node Sized(Node seen)
        {
            seen.LocalScale = new(size);
            return new("Seen", on: false) { seen };
        }
    }
}
