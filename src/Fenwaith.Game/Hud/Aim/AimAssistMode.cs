namespace Fenwaith.Game;

/// <summary>How aim assist helps the player. The numbers are stored in profiles.</summary>
public enum AimAssistMode
{
    Off,

    /// <summary>The camera only turns up and down by itself, or the gun aims itself if it can.</summary>
    VerticalOnly,

    /// <summary>The camera turns towards an enemy.</summary>
    Full,
}
