namespace Fenwaith.Game;

/// <summary>The type of a weapon. Each type has its own button.</summary>
public enum WeaponType { light, medium, hard, rocket }

/// <summary>Whether a weapon, or its mount on a vehicle, is upright or upside down.</summary>
public enum HubOrientation { DOWN, UP }

/// <summary>A mount for a weapon on a vehicle.</summary>
public sealed partial class WeaponPoint
{
    /// <summary>Whether this mount holds the cannon that the player has chosen.</summary>
    public bool IsPrimary { get; set; } = true;
    public bool IsReplaceable { get; set; } = true;
    public WeaponType WeaponType { get; set; }
    public Weapon? Weapon { get; set; }

    /// <summary>The joint that holds the weapon. The weapon's node is its first child.</summary>
    public Node? Joint { get; set; }
    public HubOrientation Orientation { get; set; }
}
