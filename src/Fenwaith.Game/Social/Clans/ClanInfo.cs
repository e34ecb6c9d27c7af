namespace Fenwaith.Game;

/// <summary>Shows the result of searching for a clan or asking to join one.</summary>
public sealed class ClanInfo : Component, IRegistered
{
    static ClanInfo() => PlayerData.RegisterReset(static () => Registry<ClanInfo>.NewestComponent?.Clear());

    public required PlayerClan Clan { get; init; }
    public required Label InfoText { get; init; }

    public void ShowInfoText(string text, int fontSize)
    {
        InfoText.Text = text.Trim();
        InfoText.FontSize = fontSize;
    }

    public override void OnFrame()
    {
        if (Clan.IsJoined) Clear();
    }

    /// <summary>Removes an old "request sent", which would otherwise appear again after the player has left a clan or signed out.</summary>
    private void Clear() => InfoText.Text = "";
}
