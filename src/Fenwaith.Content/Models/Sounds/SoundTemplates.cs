namespace Fenwaith.Content;

/// <summary>The node that plays a sound at a point of the map. It is pooled, so it starts switched off.</summary>
internal static class SoundTemplates
{
    [Resource(GameAudioManager.PlayAudioClipTemplatePath)]
    internal static Node BuildClipPlayer() => new("PlayAudioClip", isOn: false) { new Speaker { Reach = 180 }, new PlayAudioClip() };
}
