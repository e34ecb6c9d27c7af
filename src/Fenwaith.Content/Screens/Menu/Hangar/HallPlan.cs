namespace Fenwaith.Content;

/// <summary>Dimensions in metres and colours of the hangar's hall. Z runs from the front to the gate.</summary>
internal static class HallPlan
{
    public const float HalfWidth = 24, BackZ = 34, FrontZ = -14, CeilingHeight = 13;
    public const float LowerWallHeight = 2.4f, LowerWallShade = 0.74f; // the lower part of the walls is darker
    public const float RailHeight = 10.2f; // the crane runs on rails along the side walls

    public const int PillarsPerSide = 6;
    public const float PillarSpacing = 7.5f, LastPillarZ = 32, PillarWidth = 1.1f;

    // the light strip on each pillar; Y is the height of its middle
    public const float LightStripY = 4.4f, LightStripHeight = 5.2f, LightStripWidth = 0.24f, LightStripGlow = 0.85f;

    public static readonly Color WallColor = 0x47536B, RibColor = 0x343E53, SteelColor = 0x5A6784;
    public static readonly Color DarkGrey = 0x3B465C, LightGrey = 0x7A88A5, Yellow = 0x8F7238, Orange = 0xA8693F, Teal = 0x38757A;
    public static readonly Color WarmLight = 0xFFD9A0, ColdLight = 0x9FC6FF;
}
