using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows small widgets that no page uses yet: a help text in two languages, and an image that disappears when it is clicked.
/// </summary>
public sealed class UnusedWidgetsScene : VisualScene
{
    public override Node Build()
    {
        TextureDyna clickableImage = null!;
        TeamHelpPanel helpPanel = null!;
        var englishText = Layout.Value("Two of you fight side by side.");
        var russianText = Layout.Value("Вы сражаетесь вдвоём, бок о бок.");
        russianText.IsOn = false;
        var imageNode = UiElements.VehicleImage(Tanks.Seth, 300)
            .With(new Button { Clicked = () => clickableImage.StartDeactivateTexture() });
        clickableImage = new() { texture = imageNode };
        helpPanel = new() { engHelp = englishText, rusHelp = russianText };
        return new("Small")
        {
            new Node("Screen")
            {
                new ScreenLayer(),
                Frames.Background(),
                Layout.Column().Gap(24).CrossAlign(0).WithChildren(
                    Layout.Column(imageNode).With(clickableImage),
                    Layout.Column(englishText, russianText).With(helpPanel),
                    Layout.Row().Gap(12).WithChildren(
                        Buttons.Secondary(Phrase.Untranslated("English"), helpPanel.OnClickENG),
                        Buttons.Secondary(Phrase.Untranslated("Русский"), helpPanel.OnClickRUS))),
            },
        };
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(0.2);
        yield return TakeScreenshot("english");
        FindComponent<TeamHelpPanel>().OnClickRUS();
        FindComponent<TextureDyna>().StartDeactivateTexture();
        yield return Wait.Seconds(0.2);
        yield return TakeScreenshot("russian");
    }
}
