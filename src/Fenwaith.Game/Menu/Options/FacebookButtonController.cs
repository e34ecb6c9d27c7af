namespace Fenwaith.Game;

/// <summary>Link to the game's page on a social network, for players who haven't opened it yet.</summary>
public sealed class FacebookButtonController : ProfilePanel
{
    protected override void Show()
    {
        if (UserSettings.Instance.IsFacebookLiked) Node.IsOn = false;
    }

    public static void OnClickLikeUs()
    {
        if (!MenuManager.ShowFenwaithFBLink()) return;
        UserSettings.Instance.IsFacebookLiked = true;
        BackEndManager.Instance?.SendFacebook();
    }
}
