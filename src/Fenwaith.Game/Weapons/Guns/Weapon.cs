namespace Fenwaith.Game;

/// <summary>A weapon on a vehicle, with the numbers that the vehicle gave it.</summary>
public class Weapon : Component
{
    public int WeaponId { get; set; }
    public int shellDamageMin { get; set; }
    public int shellDamageMax { get; set; }
    public float shotsPerMinute { get; set; }

    /// <summary>Seconds.</summary>
    public float shellReloadTime { get; set; }
    public int Capacity { get; set; }
    public StretchingReticleSettings stretchingReticleSettings { get; set; } = new();
}
