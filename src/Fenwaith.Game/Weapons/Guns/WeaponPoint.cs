namespace Fenwaith.Game;

/// <summary>The type of a weapon. Each type has its own button.</summary>
public enum WeaponType { light, medium, hard, rocket }

/// <summary>Whether a weapon, or the mounting point for one, is upright or upside down.</summary>
public enum HubOrientation { DOWN, UP }

/// <summary>A mounting point for a weapon on a vehicle.</summary>
public sealed class WeaponPoint
{
    /// <summary>Whether this point holds the cannon that the player has chosen.</summary>
    public bool IsPrimary { get; set; } = true;
    public bool IsReplaceable { get; set; } = true;
    public WeaponType weaponType { get; set; }
    public Weapon? weapon { get; set; }

    /// <summary>The joint that holds the weapon. The weapon's node is its first child.</summary>
    public Node? jointPoint { get; set; }
    public HubOrientation hubOrientation { get; set; }
}
