namespace Fenwaith.Content;

/// <summary>The window with the credits for third-party work, as the licences require.</summary>
public static class CreditsWindow
{
    private static readonly (Phrase Topic, string Authors)[] _credits =
    [
        (UiText.CreditGraphics, "raylib · Ramon Santamaria\nRaylib-cs"),
        (UiText.CreditPhysics, "Jitter Physics 2 · Thorben Linneweber"),
        (UiText.CreditNetwork, "LiteNetLib · Ruslan Pyrch\nDapper · SQLite · Npgsql"),
        (UiText.CreditFont, "Inter · Rasmus Andersson"),
        (UiText.CreditVoices, "Flite · Carnegie Mellon University\nfestvox-ru · Nickolay V. Shmyrev\neSpeak NG"),
    ];

    [Resource("DynaUI/Windows/WindowCredits")]
    internal static Node Build()
    {
        var message = Dialogs.BuildMessage("WindowCredits", controller: null, IconSet.Star, Theme.PrimaryColor, UiText.Credits,
            Layout.Column([.. _credits.Select(static row => BuildRow(row.Topic, row.Authors))]).Gap(16),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Licenses, GameWindow.Licenses.Show),
                Buttons.BuildPrimaryAnswerButton(UiText.Ok, GameWindow.Credits.Hide)));
        return message.WithChildren(Dialogs.BuildEscapeButton(GameWindow.Credits.Hide));
    }

    private static Node BuildRow(Phrase topic, string authors) => Layout.Row().Gap(20).CrossAlign(Alignment.Start).WithChildren(
        Layout.Text(topic, Theme.SmallFontSize, Theme.FaintText).Width(190),
        Layout.BuildWrappedText(Phrase.FromText(authors), Theme.SmallFontSize).Grow());
}
