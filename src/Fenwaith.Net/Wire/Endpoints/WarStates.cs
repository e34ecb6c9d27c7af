namespace Fenwaith.Net;

/// <summary>The words with which requests and replies identify the states and results of a clan war.</summary>
public static class WarStates
{
    public const string NotStarted = "NotStarted", Processing = "ProcessingResults", Draw = "Draw";
    public const string VictoryChallenger = "VictoryChallenger", VictoryInvited = "VictoryInvited";
    public const string ForfeitChallenger = "ForfeitChallenger", ForfeitInvited = "ForfeitInvited", ForfeitBoth = "ForfeitBoth";

    /// <summary>Whether a war isn't over. It is processing while only one of the clans has reported its result.</summary>
    public static bool IsOpen(string state) => state is NotStarted or Processing;

    /// <summary>Whether a clan may report this result. The server itself works out that both clans forfeited.</summary>
    public static bool IsResult(string state) =>
        state is VictoryChallenger or VictoryInvited or ForfeitChallenger or ForfeitInvited or Draw;
}
