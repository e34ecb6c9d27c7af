namespace Fenwaith.Game;

/// <summary>The regions in which a bot host can look for rooms. An unknown code counts as the first region.</summary>
internal static class BotHostRegions
{
    private static readonly ImmutableArray<(string Code, Phrase Name)> _regions =
    [
        (GameProperties.EuropeanRegion, UiText.Europe),
        ("asia", UiText.Asia),
        ("au", UiText.Australia),
        ("jp", UiText.Japan),
        ("us", UiText.UnitedStates),
    ];

    public static Phrase GetName(string code) => _regions[GetIndex(code)].Name;

    /// <summary>Returns the code of the next region (step 1) or of the previous one (step -1).</summary>
    public static string Step(string code, int step) =>
        _regions[(GetIndex(code) + step + _regions.Length) % _regions.Length].Code;

    private static int GetIndex(string code)
    {
        for (var i = 0; i < _regions.Length; i++)
            if (_regions[i].Code == code) return i;
        return 0;
    }
}
