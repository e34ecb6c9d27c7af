namespace Fenwaith.Game;

// Other names of the announcer's sounds and speakers.
public sealed partial class AudioList
{
    public string LanguageIndicator => Voice;
    public Speaker MainSource => VoiceSpeaker;
}

public sealed partial class AudioGroup
{
    public IReadOnlyList<string> Without_VOICE_OPTIONS => Signals;
}
