namespace Fenwaith.Content;

/// <summary>
/// Shots and reloading. Each shot has a crack one notices, a body one feels and a tail that tells the size of the land. Quick weapons
/// sound short and soft, since they are heard all the time.
/// </summary>
public static class ShotSounds
{
    public static string Of(CannonKind kind, int tier) => "SOUNDS/" + kind switch
    {
        CannonKind.Rotary => "ShotRotary",
        CannonKind.Laser => tier < 7 ? "Laser" : "LaserLarge",
        _ => tier switch { < 4 => "ShotSmall", < 7 => "ShotMedium", _ => "ShotLarge" },
    };
}
