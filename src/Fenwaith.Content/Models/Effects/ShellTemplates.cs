namespace Fenwaith.Content;

/// <summary>What weapons fire. Each waits in a pool, switched off.</summary>
public static class ShellTemplates
{
    [Resource("UNITS/Shells/GunShell")] internal static Node GunShell() => Bolt("GunShell", 1, 0xFFC070);
    [Resource("UNITS/Shells/GunShellMED")] internal static Node GunShellMedium() => Bolt("GunShellMED", 1.5f, 0xFFB060);
    [Resource("UNITS/Shells/LaserShell")] internal static Node LaserShell() => Bolt("LaserShell", 1, 0xFF5040);
    [Resource("UNITS/Shells/LaserShellMED")] internal static Node LaserShellMedium() => Bolt("LaserShellMED", 1.5f, 0xFF5040);

    [Resource("UNITS/Shells/RocketShell")]
    internal static Node Rocket()
    {
        var (flare, trail) = (Effects.RocketFlare(0xFFD070), Effects.RocketTrail(0xE8E2DA));
        var seen = new Node("Rocket", scale: new(1.3f))
        {
            new Model { Mesh = _rocket.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
            new Node("Flare", at: new(0, 0, -0.55f), turn: new(0, 180, 0)) { flare, Effects.Halo(1.3f, 0xFF9A3C) },
        };
        return new("RocketShell", on: false)
        {
            seen, new Node("Smoke", at: new(0, 0, -0.9f)) { trail },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketFlight"), Loops = true, Reach = 160, Volume = 0.5f },
            new RocketShell
            {
                Seen = seen, rocketSmoke = trail, rocketFlares = [flare], routes = [new()],
                MeshLength = 1.5f, TimeToDestroyLostProjectile = 12, timeToDestroyTrail = 2, angleOfRotation = 90,
            },
        };
    }

    private static readonly Lazy<Mesh> _rocket = new(static () => Effects.Rocket(0xE9E4DA, 0xD9603B));

    private static Node Bolt(string name, float size, Color color)
    {
        var seen = Effects.Tracer(color);
        seen.LocalScale = new(size);
        return new(name, on: false) { seen, new Shell { Seen = seen, MeshLength = 2 } };
    }
}
