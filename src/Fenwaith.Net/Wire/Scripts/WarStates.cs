namespace Fenwaith.Net;

/// <summary>The states and results of a clan war, as they are sent.</summary>
public static class WarStates
{
    public const string NotStarted = "NotStarted", Processing = "ProcessingResults", Draw = "Draw";
    public const string VictoryChallenger = "VictoryChallenger", VictoryInvited = "VictoryInvited";
    public const string ForfeitChallenger = "ForfeitChallenger", ForfeitInvited = "ForfeitInvited", ForfeitBoth = "ForfeitBoth";

    /// <summary>Whether a side may report this after a battle. The server finds out by itself if neither side came.</summary>
    public static bool IsResult(string word) => word is VictoryChallenger or VictoryInvited or ForfeitChallenger or ForfeitInvited or Draw;
}
