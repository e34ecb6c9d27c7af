using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Logs how many coins the player has, and tests the encryption of texts.</summary>
public sealed class SceneDevTest : Component
{
    public override void OnStarted() => FWDebug.Log("coins", UserSettings.Instance.Coins);

    public static void TestEncryption()
    {
        var encryptedText = CryptUtils.XorCrypt("Six against six", "k");
        Log.Info($"crypted:{encryptedText}:");
        var encodedText = CryptUtils.EncodeToBase64(encryptedText);
        Log.Info($"crypted:{encodedText}:");
        Log.Info($"original:{CryptUtils.XorCrypt(CryptUtils.DecodeFromBase64(encodedText), "k")}:");
    }
}
