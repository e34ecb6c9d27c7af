namespace Fenwaith.Content;

/// <summary>Cannons. A cannon's barrel is part of its vehicle; the template brings flash, sound and shells.</summary>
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
}
