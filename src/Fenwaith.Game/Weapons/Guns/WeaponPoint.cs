namespace Fenwaith.Game;

/// <summary>The kind of a weapon, and of the button that fires it.</summary>
public enum WeaponType { light, medium, hard, rocket }

/// <summary>Which way up a weapon, or the place for one, is built.</summary>
public enum HubOrientation { DOWN, UP }

/// <summary>A place for a weapon on a vehicle.</summary>
public sealed class WeaponPoint
{
    /// <summary>Holds the chosen cannon.</summary>
    public bool IsPrimary { get; set; } = true;
    public bool IsReplaceable { get; set; } = true;
    public WeaponType weaponType { get; set; }
    public Weapon? weapon { get; set; }

    /// <summary>The weapon's node is its first child.</summary>
    public Node? jointPoint { get; set; }
    public HubOrientation hubOrientation { get; set; }
}
