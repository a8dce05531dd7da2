using System.Text.RegularExpressions;
using Material.Icons;

// Writes the shapes of the icons that the game's sources name: a line for each, with the icon's number and its shape.
// The icon set keeps all 13,000 in one piece of code, and the first one that is read there loads them all.
var (target, folders) = (args[0], args[1..]);
var slash = Path.DirectorySeparatorChar;
bool IsBuilt(string file) => file.Contains($"{slash}obj{slash}") || file.Contains($"{slash}bin{slash}");
var words = folders.SelectMany(folder => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
    .Where(file => Path.GetExtension(file) is ".cs" or ".axaml" or ".json" && !IsBuilt(file))
    .SelectMany(file => Regex.Matches(File.ReadAllText(file), @"\b[A-Z]\w+").Select(word => word.Value))
    .ToHashSet();
var icons = Enum.GetNames<MaterialIconKind>().Where(words.Contains).Select(Enum.Parse<MaterialIconKind>).Distinct();
File.WriteAllLines(target, icons.Select(icon => $"{(int)icon} {MaterialIconDataProvider.GetData(icon)}"));
