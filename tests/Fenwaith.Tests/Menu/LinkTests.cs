using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LinkTests : IDisposable
{
    /// <summary>Removes the environment variable, because other tests run in the same process.</summary>
    public void Dispose() => Environment.SetEnvironmentVariable("FENWAITH_WEB", null);

    [Theory, ExpectsErrors("Can't open https://fenwaith.example")]
    [InlineData("", false, "")]
    [InlineData("https://fenwaith.example/", false, "https://fenwaith.example/community")]
    [InlineData("https://fenwaith.example", true, "")]
    public void Community_link_opens_the_browser_or_explains_why_not(string web, bool hasBrowser, string toCopy)
    {
        Environment.SetEnvironmentVariable("FENWAITH_WEB", web);
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Uri? opened = null;
        App.Browser = link => opened = hasBrowser ? link : throw new InvalidOperationException("no browser");
        FacebookButtonController.OnClickLikeUs();
        game.Advance(0.5);
        Assert.Equal((hasBrowser, hasBrowser), (opened != null, UserSettings.Instance.IsFacebookLiked));
        if (hasBrowser) return;

        var window = AccountGame.Window!;
        var reason = web == "" ? SystemMessages.NoSuchPage : SystemMessages.LinkNotOpened;
        Assert.Equal(reason.Title, window.TitleLabel.Text);
        Assert.Equal(toCopy, window.First.Field.Entry.Text);
    }
}
