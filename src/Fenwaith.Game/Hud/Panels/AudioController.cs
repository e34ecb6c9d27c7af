namespace Fenwaith.Game;

/// <summary>The announcer, who comments on battles and menus in the voice that the player has selected.</summary>
public sealed partial class AudioController : Component, IRegistered
{
    /// <summary>The voices that the player can choose, as they appear in the names of the sound files.</summary>
    public static readonly ImmutableArray<string> Voices = ["EN", "RUS", "DE", "male", "female"];

    /// <summary>The current scene's announcer, or null if it has none.</summary>
    public static AudioController? Instance => Registry<AudioController>.NewestComponent;

    /// <summary>The announcer's sounds, one list for each voice.</summary>
    public required IReadOnlyList<AudioList> AudioLists { get; init; }

    public void Play(Announcement announcement)
    {
        var voice = UserSettings.Instance.Language;
        AudioLists.FirstOrDefault(list => list.Voice == voice)?.Play(announcement);
    }
}
