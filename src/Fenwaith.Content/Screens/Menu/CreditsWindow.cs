namespace Fenwaith.Content;

/// <summary>Whose work is in the game beside our own. Their licences ask for these lines.</summary>
public static class CreditsWindow
{
    private static readonly (Phrase What, string Who)[] _thanks =
    [
        (Words.CreditPicture, "raylib · Ramon Santamaria\nRaylib-cs"),
        (Words.CreditPhysics, "Jitter Physics 2 · Thorben Linneweber"),
        (Words.CreditNet, "LiteNetLib · Ruslan Pyrch\nDapper · SQLite · Npgsql"),
        (Words.CreditFont, "Inter · Rasmus Andersson"),
        (Words.CreditVoices, "Flite · Carnegie Mellon University\nfestvox-ru · Nickolay V. Shmyrev\neSpeak NG"),
    ];

    [Resource("DynaUI/Windows/WindowCredits")]
    internal static Node Build() => Dialogs.Message("WindowCredits", controller: null, Signs.Star, Theme.Action, Words.Credits,
        Kit.Column([.. _thanks.Select(static row =>
            Kit.Row(Kit.Text(row.What, Theme.Small, Theme.Faint).Wide(190), Kit.Lines(Phrase.Same(row.Who), Theme.Small).Grow()).Gap(20).Across(-1))]).Gap(16),
        Kit.Space(4),
        Dialogs.Answers(Buttons.Quiet(Words.Licenses, WindowManager.ShowWindowLicenses, height: Buttons.AnswerHeight), Buttons.Main(Words.Ok, WindowManager.HideWindowCredits, height: Buttons.AnswerHeight)))
        .And(Dialogs.Escape(WindowManager.HideWindowCredits));
}
