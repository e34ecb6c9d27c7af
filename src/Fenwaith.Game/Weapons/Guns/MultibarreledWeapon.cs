namespace Fenwaith.Game;

/// <summary>A weapon whose barrels fire one after the other.</summary>
public class MultibarreledWeapon : Weapon
{
    /// <summary>Spreads the barrels' shots over the time between two volleys.</summary>
    public void SetDelay() => StillToCome.Tell(nameof(MultibarreledWeapon));
}
