using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows small widgets that no page uses yet: a help text in two languages, and an image that disappears when it is clicked.
/// </summary>
public sealed class SmallHelpScene : VisualScene
{
    public override Node Build()
    {
        TextureDyna picture = null!;
        TeamHelpPanel help = null!;
        var english = Kit.Value("Two of you fight side by side.");
        var russian = Kit.Value("Вы сражаетесь вдвоём, бок о бок.");
        russian.IsOn = false;
        var seen = Parts.VehiclePicture(Tanks.Seth, 300)
            .With(new Button { Clicked = () => picture.StartDeactivateTexture() });
        picture = new() { texture = seen };
        help = new() { engHelp = english, rusHelp = russian };
        return new("Small")
        {
            new Node("Screen")
            {
                new ScreenLayer(),
                Frames.Background(),
                Kit.Column().Gap(24).CrossAlign(0).And(
                    Kit.Column(seen).With(picture),
                    Kit.Column(english, russian).With(help),
                    Kit.Row().Gap(12).And(
                        Buttons.Secondary(Phrase.Untranslated("English"), help.OnClickENG),
                        Buttons.Secondary(Phrase.Untranslated("Русский"), help.OnClickRUS))),
            },
        };
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(0.2);
        yield return Photograph("english");
        Find<TeamHelpPanel>().OnClickRUS();
        Find<TextureDyna>().StartDeactivateTexture();
        yield return Wait.Seconds(0.2);
        yield return Photograph("russian");
    }
}
