namespace Fenwaith.Game;

/// <summary>The point at which a shot is aimed.</summary>
/// <param name="Distance">
/// Distance from the gun in metres, with which the dispersion grows. 0 for points that somebody else has chosen, because they are hit
/// exactly.
/// </param>
public readonly record struct ShotTarget(Vector3 Point, float Distance = 0);
