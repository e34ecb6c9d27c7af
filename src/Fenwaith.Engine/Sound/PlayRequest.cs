namespace Fenwaith.Engine;

/// <summary>A sound that should be audible in this frame.</summary>
/// <param name="Left">Volume of the left channel.</param>
/// <param name="Right">Volume of the right channel.</param>
/// <param name="PlaybackRate">How many samples of the sound pass for each sample of the mix. Above 1, it is played faster.</param>
internal readonly record struct PlayRequest(Voice Voice, float Left, float Right, double PlaybackRate, bool Loops);
