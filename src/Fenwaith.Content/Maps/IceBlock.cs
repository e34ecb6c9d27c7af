namespace Fenwaith.Content;

/// <summary>A block of ice that broke off a glacier.</summary>
/// <param name="Seed">Determines the shape. Each block needs its own, and the next number belongs to its counterpart.</param>
internal sealed record IceBlock(float X, float Z, float Radius, float Height, int Seed, int LayerCount)
{
    public float Roughness { get; init; } = 0.55f;
    public float SinkDepth { get; init; }

    public PropPlacement CreateProp()
    {
        var rock = new LayeredRock(Seed + 30, Radius, Height + SinkDepth, LayerCount)
        {
            Colors = ArcticColors.Ice, TopColor = ArcticColors.Snow, LedgeColor = 0xDDF1F8,
            Taper = 0.26f, Roughness = Roughness, SideCount = 10,
        };
        return new(new($"ice cliff{Seed}", rock.AddTo) { ShadeRange = 9 }, X, Z) { SinkDepth = SinkDepth };
    }
}
