using System.Security.Cryptography;
using System.Text;

namespace Quillmoor;

// Enciphered files begin with the id of their format and a random start value of 16 bytes. The key is a text of 16, 24 or 32 bytes.
public static partial class Util
{
    const int StartValueLength = 16;

    public static string Base64Encode(string text) => Base64Encode(Encoding.UTF8.GetBytes(text));

    public static string Base64Encode(byte[] bytes) => Convert.ToBase64String(bytes);

    public static string Base64Decode(string encodedText) => Encoding.UTF8.GetString(Convert.FromBase64String(encodedText));

    public static byte[] AES_Encrypt(byte[] bytes, string key, string formatID = "") => _Encrypt(bytes, key, formatID, PaddingMode.PKCS7);

    /// <summary>The content of a file, or nothing when it has another format.</summary>
    /// <exception cref="CryptographicException">The file is damaged or the key is wrong.</exception>
    public static byte[] AES_Decrypt(byte[] storeBytes, string key, string formatID) =>
        _Decrypt(storeBytes, key, formatID, PaddingMode.PKCS7);

    /// <summary>Fills the last block with zeros, which stay there when the file is read.</summary>
    public static byte[] Rijndael_Encrypt(byte[] bytes, string key, string formatID = "") =>
        _Encrypt(bytes, key, formatID, PaddingMode.Zeros);

    /// <summary>The content of a file with the zeros that fill its last block, or nothing when it has another format.</summary>
    /// <exception cref="CryptographicException">The file is damaged.</exception>
    public static byte[] Rijndael_Decrypt(byte[] storeBytes, string key, string formatID) =>
        _Decrypt(storeBytes, key, formatID, PaddingMode.Zeros);

    /// <summary>A step that deciphers a file in the background. It calls back with nothing when that fails.</summary>
    public static async Task Rijndael_Decrypt_Async(byte[] storeBytes, string key, string formatID, Action<byte[]> callback)
    {
        byte[] content;
        try
        {
            content = await Task.Run(() => Rijndael_Decrypt(storeBytes, key, formatID));
        }
        catch (CryptographicException e)
        {
            LogError($"Rijndael_Decrypt_Async FAILED: {e.Message}");
            content = [];
        }
        callback(content);
    }

    static byte[] _Encrypt(byte[] bytes, string key, string formatID, PaddingMode padding)
    {
        using var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        return [.. Encoding.UTF8.GetBytes(formatID), .. cipher.IV, .. cipher.EncryptCbc(bytes, cipher.IV, padding)];
    }

    static byte[] _Decrypt(byte[] storeBytes, string key, string formatID, PaddingMode padding)
    {
        var header = Encoding.UTF8.GetBytes(formatID);
        if (!storeBytes.AsSpan().StartsWith(header)) return [];
        if (storeBytes.Length < header.Length + StartValueLength) throw new CryptographicException("The file is cut off.");
        using var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        var body = storeBytes.AsSpan(header.Length);
        return cipher.DecryptCbc(body[StartValueLength..], body[..StartValueLength], padding);
    }
}
