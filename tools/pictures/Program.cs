using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Media.Imaging;
using Quillmoor.Art;
using Quillmoor.Tools.Pictures;
using SkiaSharp;

// Draws the pictures that the server hands out: dotnet run --project tools/pictures [BEGINNING], for example "dealers/";
// "Quillmoor.ico" draws the icon of the game's program instead.
var (folder, beginning) = (Path.Combine("server", "content", "media"), args.FirstOrDefault() ?? "");
AppBuilder.Configure<Application>()
    .UseSkia()
    .UseHarfBuzz()
    .WithInterFont()
    .UseHeadless(new AvaloniaHeadlessPlatformOptions { UseHeadlessDrawing = false })
    .SetupWithoutStarting();

if (beginning == "Quillmoor.ico")
{
    DrawIcon(Path.Combine("client", "art", beginning));
    return;
}

// what the catalogue names, and the still emojis of which the moving ones are made
var catalogue = string.Concat(Directory.EnumerateFiles(Path.Combine("server", "content", "catalogue")).Select(File.ReadAllText));
var wanted = Pictures.All.Where(picture => picture.Path.StartsWith(beginning, StringComparison.Ordinal)
    && (picture.Path.StartsWith("emojis/", StringComparison.Ordinal) || catalogue.Contains($"\"{picture.Path}\"")));

var count = 0;
foreach (var picture in wanted)
{
    var path = Path.Combine(folder, picture.Path);
    Directory.CreateDirectory(Path.GetDirectoryName(path)!);
    Draw(picture, path);
    count++;
}

Console.WriteLine($"{count} pictures in {Path.GetFullPath(folder)}");

// A photo-like picture without transparent places is a fifth of the size as JPEG, a sheet of frames as WebP.
static void Draw(Picture picture, string path)
{
    var png = DrawPng(picture.Draw(), picture.Width, picture.Height);
    if (path.EndsWith(".png", StringComparison.Ordinal))
    {
        File.WriteAllBytes(path, png);
        return;
    }
    using var pixels = SKBitmap.Decode(png);
    using var file = File.Create(path);
    var (format, quality) = path.EndsWith(".webp", StringComparison.Ordinal)
        ? (SKEncodedImageFormat.Webp, 50)
        : (SKEncodedImageFormat.Jpeg, 86);
    pixels.Encode(file, format, quality);
}

static byte[] DrawPng(Control art, int width, int height)
{
    var size = new Size(width, height);
    art.Measure(size);
    art.Arrange(new Rect(size));
    using var bitmap = new RenderTargetBitmap(new PixelSize(width, height));
    bitmap.Render(art);
    using var png = new MemoryStream();
    bitmap.Save(png, PngBitmapEncoderOptions.Default);
    return png.ToArray();
}

// A list of places, and behind it the game's sign in each size that Windows shows.
static void DrawIcon(string path)
{
    int[] sizes = [256, 64, 48, 32, 24, 16];
    var pictures = sizes.Select(size => DrawPng(new CrestArt(), size, size)).ToArray();
    using var file = new BinaryWriter(File.Create(path));
    foreach (var number in new[] { 0, 1, sizes.Length }) file.Write((ushort)number);
    var place = 6 + (16 * sizes.Length);
    foreach (var (size, picture) in sizes.Zip(pictures))
    {
        file.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]); // 256 is written as 0
        file.Write(picture.Length);
        file.Write(place);
        place += picture.Length;
    }
    foreach (var picture in pictures) file.Write(picture);
}
