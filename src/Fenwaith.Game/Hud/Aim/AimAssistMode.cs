namespace Fenwaith.Game;

/// <summary>How aim assist helps the player. The numbers are stored in profiles.</summary>
public enum AimAssistMode
{
    Off,

    /// <summary>The camera only turns up and down by itself. For guns that aim themselves, this means that they do so.</summary>
    VerticalOnly,

    /// <summary>The camera turns towards an enemy.</summary>
    Full,
}
