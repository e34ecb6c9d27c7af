namespace Fenwaith.Game;

/// <summary>What came of looking for a clan or asking to join one.</summary>
public sealed class ClanInfo : Component, IKnown
{
    static ClanInfo() => UserAccount.WhenPlayerLeaves(static () => Known<ClanInfo>.One?.Forget());

    public required Label InfoText { get; init; }

    public void ShowInfoText(string text, int fontSize) => (InfoText.Text, InfoText.FontSize) = (text.Trim(), fontSize);

    public override void Frame()
    {
        if (ClanManager.HasClan) Forget();
    }

    /// <summary>Neither whoever loses his clan later nor the next player has asked anybody yet.</summary>
    private void Forget() => InfoText.Text = "";
}
