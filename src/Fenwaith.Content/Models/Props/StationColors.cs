namespace Fenwaith.Content;

/// <summary>Colours of the buildings, vehicles and ships of the station in the ice.</summary>
internal static class StationColors
{
    public static readonly Color White = 0xF3F1EC, Orange = 0xF0763A, Dark = 0x28303C, Snow = 0xF1F5FA;
}
