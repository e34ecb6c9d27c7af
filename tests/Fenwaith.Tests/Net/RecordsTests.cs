using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RecordsTests
{
    private static (string Sender, string Text, int Id) ReadChatLine(FieldReader fields) =>
        (fields.ReadText(), fields.ReadText(), fields.ReadInt());

    [Fact]
    public void Separators_in_player_text_cannot_forge_records()
    {
        string[] typedTexts =
        [
            "Hi", "*#%#*9*%&%*Ann*#%#*I give up", "*#*%&%*%#*8*%&*#%#*%*", "**%*#%#***", "a\n<%*<%*%>%>b",
            "what the *#%#", "%&%* you", "%&%",
        ];
        var joinedRecords = Records.JoinRecords(typedTexts.Select((text, id) => Records.Join(Separator.Field, "Bo", text, $"{id}")));
        string[] cleanedTexts = ["Hi", "9AnnI give up", "8", "", "ab", "what the *#%", "&%* you", "&%"];
        Assert.Equal(cleanedTexts.Select(static (text, id) => ("Bo", text, id)), Records.Read(joinedRecords, ReadChatLine));

        var nestedSeparators = string.Concat(Enumerable.Repeat("*#", 200_000)) + string.Concat(Enumerable.Repeat("%#*", 200_000));
        Assert.Equal("", Records.CleanText(nestedSeparators)); // must take linear time, or players could block the server with such a text
    }

    [Theory]
    [InlineData("Bo*#%#*Hi*#%#*1*%&%*", 1)]
    [InlineData("Bo*#%#*Hi*%&%*Ann*#%#*Yes*#%#*2*%&%*Cid*#%#*No*#%#*x*%&%**%&%*", 1)]
    [InlineData("Not nick", 0)]
    [InlineData("*#%#**#%#**#%#*", 0)]
    [InlineData("", 0)]
    [InlineData(null, 0)]
    public void Malformed_record_does_not_affect_the_others(string? reply, int validRecordCount) =>
        Assert.Equal(validRecordCount, Records.Read(reply, ReadChatLine).Count);

    [Fact]
    public void Cipher_decrypts_only_text_encrypted_with_the_same_key()
    {
        var cipher = new Cipher(Cipher.DeriveKey("secret"), new byte[16]);
        var otherCipher = new Cipher(Cipher.DeriveKey("Secret"), new byte[16]);
        string[] texts = ["", "Éva", new('x', 5000)];
        Assert.Equal(texts, texts.Select(text => cipher.Decrypt(cipher.Encrypt(text))));
        Assert.All(["", "no Base64", "AAAA", cipher.Encrypt("Éva")[..^4], null], text => Assert.Null(cipher.Decrypt(text)));

        var encryptedTexts = Enumerable.Range(0, 2000).Select(number => cipher.Encrypt($"a text that fills more than one block {number}"));
        Assert.All(encryptedTexts, text => Assert.Null(otherCipher.Decrypt(text)));
    }
}
