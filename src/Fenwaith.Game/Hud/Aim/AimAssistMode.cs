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

/// <summary>The order in which the player switches between the modes of aim assist.</summary>
public static class AimAssistModes
{
    /// <param name="hasAssistedGun">Whether the player's gun aims itself. If so, aim assist is either on or off.</param>
    public static AimAssistMode GetNext(this AimAssistMode mode, bool hasAssistedGun) => mode switch
    {
        AimAssistMode.Off => hasAssistedGun ? AimAssistMode.VerticalOnly : AimAssistMode.Full,
        AimAssistMode.Full when !hasAssistedGun => AimAssistMode.VerticalOnly,
        _ => AimAssistMode.Off,
    };
}
