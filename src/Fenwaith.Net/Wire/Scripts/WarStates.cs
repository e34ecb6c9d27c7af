namespace Fenwaith.Net;

/// <summary>How a clan war stands, as it travels.</summary>
public static class WarStates
{
    public const string NotStarted = "NotStarted", Processing = "ProcessingResults", Draw = "Draw";
    public const string VictoryChallenger = "VictoryChallenger", VictoryInvited = "VictoryInvited";
    public const string ForfeitChallenger = "ForfeitChallenger", ForfeitInvited = "ForfeitInvited", ForfeitBoth = "ForfeitBoth";

    /// <summary>What a side may report after a battle. That nobody came, the server finds out by itself.</summary>
    public static bool IsResult(string word) => word is VictoryChallenger or VictoryInvited or ForfeitChallenger or ForfeitInvited or Draw;
}
