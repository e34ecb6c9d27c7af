namespace Fenwaith.Content;

/// <summary>The place of a wall, for the details that are added to it.</summary>
/// <param name="Degrees">Direction in which the wall faces, see <see cref="Facing"/>.</param>
/// <param name="Distance">Metres from the centre of the building to the foot of the wall.</param>
/// <param name="FootHeight">Height of the foot in metres.</param>
/// <param name="Lean">Metres by which the wall leans back for each metre of height.</param>
internal readonly record struct Wall(float Degrees, float Distance, float FootHeight = 0, float Lean = 0);

/// <summary>Directions in which the walls of a building face, in degrees.</summary>
internal static class Facing
{
    public const int Front = 0, Right = 90, Back = 180, Left = 270;
}
