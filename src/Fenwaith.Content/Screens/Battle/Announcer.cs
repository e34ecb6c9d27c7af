namespace Fenwaith.Content;

/// <summary>A short signal for every event, and its words on the battle's board.</summary>
public static class Announcer
{
    private const string Good = "SOUNDS/SignalGood", Bad = "SOUNDS/SignalBad", Note = "SOUNDS/SignalNote", Won = "SOUNDS/SignalWon", Lost = "SOUNDS/SignalLost";

    private static readonly (Announcement What, string Signal, Phrase? Words)[] _lines =
    [
        (Announcement.Start, Note, Words.BattleBegins),
        (Announcement.KilledEnemy, Good, null), // the board names him
        (Announcement.EnemySightedLoaded, Note, Words.EnemyInSight),
        (Announcement.WeAreHitLoaded, Bad, null),
        (Announcement.VehicleScoreIs70Loaded, Bad, Words.EnemiesAreMore),
        (Announcement.hpLeft50, Bad, Words.ArmourAt.With(60)),
        (Announcement.hpLeft30, Bad, Words.ArmourAt.With(30)),
        (Announcement.Victory, Won, null),
        (Announcement.Defeat, Lost, null),
    ];

    public static Node Build()
    {
        var voice = new Speaker { Volume = 0.6f };
        return new("AudioManager") { voice, new AudioController { AudioLists = [List(StaticIdentifiers.EN_TRANS), List(StaticIdentifiers.RU_TRANS)] } };

        AudioList List(string voiceLanguage) => new()
        {
            LanguageIndicator = voiceLanguage, MainSource = voice, WordsColor = "F4F7FBFF",
            Groups = _lines.ToDictionary(static line => line.What, static line => new AudioGroup { Samples = [line.Signal], Words = line.Words }),
        };
    }

    [Resource(Good)] internal static Sound Success() => Notes(660, 990);
    [Resource(Bad)] internal static Sound Trouble() => Notes(440, 330);
    [Resource(Note)] internal static Sound News() => Notes(740);
    [Resource(Won)] internal static Sound Victory() => Notes(523, 659, 784, 1047);
    [Resource(Lost)] internal static Sound Defeat() => Notes(392, 330, 262, 196);

    private static Sound Notes(params float[] heights)
    {
        const float each = 0.13f, tail = 0.35f;
        var sound = new SoundBuilder(heights.Length * each + tail, seed: 30);
        for (var i = 0; i < heights.Length; i++)
        {
            var (height, from) = (heights[i], i * each);
            sound.Tone(_ => height, time => time < from ? 0 : 0.5f * MathF.Min((time - from) * 120, 1) * MathF.Exp(-(time - from) * 7), shape: 0.1f);
        }
        return sound.Echo(0.09f, 0.18f).ToSound("signal", peak: 0.3f);
    }
}
