namespace Fenwaith.Game;

/// <summary>Shows the result of searching for a clan or asking to join one.</summary>
public sealed class ClanInfo : Component, IKnown
{
    static ClanInfo() => UserAccount.WhenPlayerLeaves(static () => Known<ClanInfo>.One?.Forget());

    public required Label InfoText { get; init; }

    public void ShowInfoText(string text, int fontSize) => (InfoText.Text, InfoText.FontSize) = (text.Trim(), fontSize);

    public override void Frame()
    {
        if (ClanManager.HasClan) Forget();
    }

    /// <summary>
    /// Clears the text, so that "request sent" isn't shown after the player leaves a clan or signs in to another account.
    /// </summary>
    private void Forget() => InfoText.Text = "";
}
