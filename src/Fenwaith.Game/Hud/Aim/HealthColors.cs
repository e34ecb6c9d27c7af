namespace Fenwaith.Game;

/// <summary>Colours that show how many hit points a vehicle has left.</summary>
public readonly record struct HealthColors(Color High, Color Medium, Color Low)
{
    public const float LowFraction = 0.3f; // with this fraction or less, a vehicle is almost destroyed
    private const float MediumFraction = 0.6f;

    public Color Get(float healthFraction) => healthFraction switch
    {
        > MediumFraction => High,
        > LowFraction => Medium,
        _ => Low,
    };
}
