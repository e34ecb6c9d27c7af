namespace Fenwaith.Game;

/// <summary>
/// Puts a picture of the screen into the player's album at the social network.
/// Its button is there when the server and the network allow it.
/// </summary>
public sealed class PhotoShare : Component
{
    private const string Permissions = "publish_actions,public_profile", Album = "me/photos", FileName = "Fenwaith.png";
    private const double SecondsSeen = 1.833;

    /// <summary>The server's switch for it: 1 is on.</summary>
    public required string Allowed { get; init; }
    public required Node Button { get; init; }
    public required Node Notice { get; init; }

    public override void Frame() => Button.IsOn = Outside.IsThere(Outside.Social) && Preferences.Whole(Allowed) == 1;

    public void OnClickShareFB() => Outside.Social.Start(() =>
    {
        Outside.Social.AppActivated();
        Outside.Social.SignIn(Permissions, (error, isSignedIn) =>
        {
            if (isSignedIn) Begin(TakeScreenshot());
            else FWDebug.LogRuntime($"TakeScreenshot Login Error: {error}");
        });
    });

    private IEnumerator<Wait> TakeScreenshot()
    {
        yield return Wait.Drawn();
        Outside.Social.Post(Album, Screen.Photo(), FileName, error =>
        {
            if (error != "")
            {
                FWDebug.LogRuntime($"Error Response:\n{error}");
                return;
            }
            Notice.IsOn = true;
            After(SecondsSeen, () => Notice.IsOn = false);
        });
    }
}
