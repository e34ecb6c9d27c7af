namespace Fenwaith.Game;

/// <summary>What came of looking for a clan or asking to join one.</summary>
public sealed class ClanInfo : Component, IKnown
{
    static ClanInfo() => UserAccount.WhenPlayerLeaves(static () => Known<ClanInfo>.One?.InfoText.Text = "");

    public required Label InfoText { get; init; }

    public void ShowInfoText(string text, int fontSize) => (InfoText.Text, InfoText.FontSize) = (text.Trim(), fontSize);

    /// <summary>Whoever loses his clan hasn't asked anybody yet.</summary>
    public override void Frame()
    {
        if (ClanManager.HasClan) InfoText.Text = "";
    }
}
