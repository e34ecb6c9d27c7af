namespace Fenwaith.Game;

/// <summary>
/// Posts a screenshot to the player's album on the social network. The button is only shown if the server and the network allow it.
/// </summary>
public sealed class PhotoShare : Component
{
    private const string Permissions = "publish_actions,public_profile", Album = "me/photos", FileName = "Fenwaith.png";
    private const double SecondsSeen = 1.833;

    /// <summary>Name of the server's setting that allows this. Its value is 1 if it does.</summary>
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
