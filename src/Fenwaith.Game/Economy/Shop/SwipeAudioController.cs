namespace Fenwaith.Game;

/// <summary>Plays the sound of a refusal when the player clicks a vehicle that they already have.</summary>
public sealed class SwipeAudioController : Component
{
    public required ShopItemuUI Item { get; init; }
    public required Speaker NegativeAudio { get; init; }

    public void PlayAudio()
    {
        if (Item.state == ShopItemState.purchased) NegativeAudio.PlayOnce(NegativeAudio.Sound);
    }
}
