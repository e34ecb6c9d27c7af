namespace Fenwaith.Content;

/// <summary>Cannons, shells and hits. A cannon's barrel is part of its vehicle; the template brings flash, sound and shells.</summary>
public static class WeaponTemplates
{
    private const float MetresPerSecond = 320;
    private static readonly Color _dust = 0xC8A878;

    [Resource("WEAPONS/w0")]
    internal static Node? Cannon(string path)
    {
        if (Weapons.All.FirstOrDefault(weapon => !weapon.IsRocket && weapon.TemplatePath == path) is not { } model) return null;
        var sound = new Speaker { Sound = Library.Find<Sound>(model.Tier switch { < 4 => "SOUNDS/ShotSmall", < 7 => "SOUNDS/ShotMedium", _ => "SOUNDS/ShotLarge" }), Reach = 180, Volume = 0.7f };
        var flash = Effects.MuzzleFlash(0.5f + model.Tier * 0.06f, _dust);
        flash.IsOn = false;
        return new(model.Name)
        {
            sound, flash,
            new Weapon { barrel = new() { shellLauncher = flash, EffectProperties = [flash] }, GunshotSound = sound, shellSpeed = MetresPerSecond, shellType = model.Tier < 7 ? ShellType.RedProjectile : ShellType.RedMediumProjectile },
        };
    }

    [Resource("UNITS/Shells/GunShell")] internal static Node GunShell() => Bolt("GunShell", 1, 0xFFC070);
    [Resource("UNITS/Shells/GunShellMED")] internal static Node GunShellMedium() => Bolt("GunShellMED", 1.5f, 0xFFB060);
    [Resource("UNITS/Shells/LaserShell")] internal static Node LaserShell() => Bolt("LaserShell", 1, 0xFF5040);
    [Resource("UNITS/Shells/LaserShellMED")] internal static Node LaserShellMedium() => Bolt("LaserShellMED", 1.5f, 0xFF5040);

    [Resource("UNITS/Effects/GroundHit001_effect")] internal static Node GroundHit() => Hit(Effects.GroundHit(1, _dust), "SOUNDS/HitGround");
    [Resource("UNITS/Effects/SceneObjectHit_effect")] internal static Node ObjectHit() => Hit(Effects.Hit(0.8f, _dust), "SOUNDS/HitGround");
    [Resource("UNITS/Effects/WaterHit_effect")] internal static Node WaterHit() => Hit(Effects.WaterHit(1), "SOUNDS/HitWater");
    [Resource("UNITS/Effects/RobotRicochet_effect")] internal static Node Ricochet() => Hit(Effects.Ricochet(1), "SOUNDS/Ricochet");
    [Resource("UNITS/Effects/RobotHit_effect")] internal static Node VehicleHit() => Hit(Effects.Hit(1, 0x8C8F96), "SOUNDS/HitMetal");

    private static Node Bolt(string name, float size, Color color)
    {
        var seen = Effects.Tracer(color);
        seen.LocalScale = new(size);
        return new(name) { seen, new Shell { Seen = seen } };
    }

    private static Node Hit(Node effect, string sound)
    {
        effect.Add(new Speaker { Sound = Library.Find<Sound>(sound), Reach = 120, Volume = 0.6f, PlaysAtOnce = true });
        effect.Add(new Explosion());
        return effect;
    }
}
