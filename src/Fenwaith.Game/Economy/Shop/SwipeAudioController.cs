namespace Fenwaith.Game;

/// <summary>Plays an error sound when the player clicks a vehicle in the shop that they already own.</summary>
public sealed class SwipeAudioController : Component
{
    public required ShopItemuUI Item { get; init; }
    public required Speaker NegativeAudio { get; init; }

    public void PlayAudio()
    {
        if (Item.state == ShopItemState.purchased) NegativeAudio.PlayOnce(NegativeAudio.Sound);
    }
}
