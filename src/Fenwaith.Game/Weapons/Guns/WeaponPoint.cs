namespace Fenwaith.Game;

/// <summary>The kind of a weapon, and of the button that fires it.</summary>
public enum WeaponType { light, medium, hard, rocket }

/// <summary>A place for a weapon on a vehicle.</summary>
public sealed class WeaponPoint
{
    /// <summary>Holds the chosen cannon.</summary>
    public bool IsPrimary { get; set; }
    public bool IsReplaceable { get; set; }
    public WeaponType weaponType { get; set; }
    public Weapon? weapon { get; set; }

    /// <summary>The weapon's node is its first child.</summary>
    public Node? jointPoint { get; set; }
}
