using System.Globalization;

namespace Quillmoor.Tools.Look;

/// <summary>What the command line asks for.</summary>
sealed class Wish
{
    /// <summary>What is done in the game, in its order.</summary>
    public List<string> Steps { get; } = [];

    /// <summary>The window's sizes; each picture is saved in all of them.</summary>
    public List<Avalonia.Size> Sizes { get; } = [];

    /// <summary>Codes such as "de"; all steps are done in each language.</summary>
    public List<string> Languages { get; } = [];

    /// <summary>Balances by their keys, such as "c" for chips.</summary>
    public Dictionary<string, long> Stats { get; } = [];

    /// <summary>Items of the catalogue by name, and how many of each.</summary>
    public Dictionary<string, long> Items { get; } = [];

    public bool IsNewcomer { get; private set; }

    /// <summary>Whether he has buddies, a club, and others around him.</summary>
    public bool HasCompany { get; private set; }

    /// <exception cref="ArgumentException">It can't be understood.</exception>
    public static Wish Read(string[] arguments)
    {
        var wish = new Wish();
        for (var i = 0; i < arguments.Length; i++)
        {
            var word = arguments[i];
            string Value() => ++i < arguments.Length ? arguments[i] : throw new ArgumentException($"{word} needs a value.");
            switch (word)
            {
                case "--size": wish.Sizes.AddRange(Value().Split(',').Select(_ReadSize)); break;
                case "--lang": wish.Languages.AddRange(Value().Split(',')); break;
                case "--chips": wish.Stats["c"] = _ReadNumber(Value()); break;
                case "--tokens": wish.Stats["sc"] = _ReadNumber(Value()); break;
                case "--saved": wish.Stats["pggy"] = _ReadNumber(Value()); break;
                case "--level": wish.Stats["l"] = _ReadNumber(Value()); break;
                case "--item":
                    var item = Value().Split('=');
                    wish.Items[item[0]] = item.Length > 1 ? _ReadNumber(item[1]) : 1;
                    break;
                case "--people": wish.HasCompany = true; break;
                case "--new": wish.IsNewcomer = true; break;
                case ['-', '-', ..]: throw new ArgumentException($"{word} isn't known: see tools/look/README.md.");
                default: wish.Steps.Add(word); break;
            }
        }
        if (!wish.Steps.Any(step => step.EndsWith(".png"))) wish.Steps.Add("look.png");
        if (wish.Languages.Count == 0) wish.Languages.Add("en");
        if (wish.Sizes.Count == 0) wish.Sizes.Add(new(1100, 640));
        return wish;
    }

    static Avalonia.Size _ReadSize(string text) => text.Split('x') is [var width, var height]
        ? new(_ReadNumber(width), _ReadNumber(height))
        : throw new ArgumentException($"{text} is no size; one is 900x560.");

    static long _ReadNumber(string text) =>
        long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new ArgumentException($"{text} is no number.");
}
